import { useCurrentUser } from 'qv-core/client/currentUser'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { RainbowWithImage } from '../../components/quest/road/RainbowWithImage'
import { getNodeDisplayInfo, type NodeDisplayInfo, QUESTABLE_ROAD, toRoadNodeInputs } from '../../components/quest/road/roadNodes'
import { IconButton } from '../../dsc/button/IconButton'
import { PlusIcon } from '../../dsc/icons'
import { getDefaultThumbImage } from '../../dsc/image/defaultImages'
import { Picture } from '../../dsc/image/Picture'
import { SearchOverlayInput } from '../../dsc/input/SearchOverlayInput'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { useModal } from '../../dsc/overlay/useModal'
import { RainbowRoadLoading } from './RainbowRoadLoading'
import { QuestNodeForm, RainbowRoadNodeForm } from './RainbowRoadNodeForm'
import './RainbowRoadSidebar.css'
import { type RainbowRoadState, useRainbowRoad } from './useRainbowRoad'
import { useRoadSearch } from './useRoadSearch'

/** Every stop of a road in a list, where its editors change them. */
export function RainbowRoadSidebar({ url }: { url: string }) {
  const road = useRainbowRoad(url)
  return road ? <SidebarOf road={road} /> : <RainbowRoadLoading />
}

function SidebarOf({ road }: { road: RainbowRoadState }) {
  const { data, cssVars, updateNode, removeNode } = road
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const openSearch = useRoadSearch(road)
  const [filter, setFilter] = useState('')
  const isWanted = ({ title }: NodeDisplayInfo) => title.toLowerCase().includes(filter.trim().toLowerCase())
  const NodeForm = data.subtype === QUESTABLE_ROAD ? QuestNodeForm : RainbowRoadNodeForm

  const edit = (index: number) =>
    newModal(
      <NodeForm
        title="Edit Node"
        buttonText={t('common:global.verbs.save', 'Save')}
        node={toRoadNodeInputs([data.nodes![index]])[0]}
        onSubmit={(input) => updateNode(index, input)}
      />,
    )

  return (
    <section className="rainbow-road-sidebar" style={cssVars}>
      <header>
        <RainbowWithImage url={data.media?.icon || getDefaultThumbImage(data.title)} />
        <h1>{data.title}</h1>
      </header>
      <div className="rr-sidebar-tools">
        <SearchOverlayInput value={filter} onChange={setFilter} />
        <IconButton label="Add to Rainbow Road" onClick={openSearch}>
          <PlusIcon />
        </IconButton>
      </div>
      <ol>
        {data.nodes?.map((node, index) => {
          const info = getNodeDisplayInfo(node, t, currentUser)
          return (
            info &&
            isWanted(info) && (
              <RainbowRoadSidebarItem
                key={index}
                info={info}
                loggedInUserCanEdit={Boolean(data.loggedInUserCanEdit)}
                editNode={() => edit(index)}
                removeNode={() => removeNode(index)}
              />
            )
          )
        })}
      </ol>
    </section>
  )
}

interface RainbowRoadSidebarItemProps {
  info: NodeDisplayInfo
  loggedInUserCanEdit: boolean
  editNode(): void
  removeNode(): void
}

export function RainbowRoadSidebarItem({ info, loggedInUserCanEdit, editNode, removeNode }: RainbowRoadSidebarItemProps) {
  const { to, picture, alt, type, author, reference, title, description } = info
  const { t } = useTranslation()
  const { closeModal } = useModal()
  return (
    <li>
      <Link to={to} className="rr-sidebar-node" onClick={closeModal}>
        <Picture url={picture} alt={alt} resolutions={[75, 150, 300]} maxWidth={75} disableLink />
        <span>
          <small className="rr-sidebar-kind">{[type, author].filter(Boolean).join(' • ')}</small>
          {reference && (
            <small>{reference.flatMap(({ preposition, value }) => (preposition ? [preposition, value] : [value])).join(' ')}</small>
          )}
          <strong>{title}</strong>
          {!reference && description && <span>{description}</span>}
        </span>
      </Link>
      {loggedInUserCanEdit && (
        <DropdownMenu
          inverted="nobg"
          ariaLabel={t('common:global.options', 'Options')}
          menuList={[
            { id: 'edit', title: t('common:global.verbs.edit', 'Edit'), iconKey: 'Edit', onClick: editNode },
            { id: 'remove', title: t('common:global.verbs.remove', 'Remove'), iconKey: 'Delete', onClick: removeNode },
          ]}
        />
      )}
    </li>
  )
}
