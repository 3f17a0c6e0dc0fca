import { nodeIsActive } from '../document/queries'
import { HeadingsIcon } from './editorIcons'
import { MenubarButton } from './MenubarButton'
import { MenubarDropdown } from './MenubarDropdown'
import type { MenubarItemProps } from './menubarItems'

const LEVELS = [1, 2, 3, 4]

export function HeadingsDropdown({ view, commands, label, isActive, isDisabled }: MenubarItemProps) {
  const { heading } = view.state.schema.nodes
  return (
    <MenubarDropdown label={label} icon={<HeadingsIcon />} isActive={isActive} isDisabled={isDisabled} className="heading-button">
      {(close) =>
        LEVELS.map((level) => {
          const choose = () => {
            close()
            commands.heading({ level })
          }
          const isCurrent = nodeIsActive(heading, { level })(view.state)
          return (
            <MenubarButton key={level} label={`Heading ${level}`} isActive={isCurrent} onClick={choose}>
              H{level}
            </MenubarButton>
          )
        })
      }
    </MenubarDropdown>
  )
}
