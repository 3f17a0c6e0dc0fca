import { useTranslation } from 'react-i18next'
import { HashIcon } from '../../../dsc/icons'
import { useModal } from '../../../dsc/overlay/useModal'
import type { DashboardGroup } from '../group'
import { ChannelsCard } from '../screens'
import { HeaderButton } from './HeaderButton'

interface GroupChannelsButtonProps {
  groupId: string
  /** Undefined until it has loaded. Until then, the button has no count, but already takes up space so that other buttons don't move. */
  dashboardGroup?: DashboardGroup
  hideCount?: boolean
}

export function GroupChannelsButton({ groupId, dashboardGroup, hideCount = false }: GroupChannelsButtonProps) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const count = dashboardGroup?.channelsBook?.children?.length ?? 0
  if (dashboardGroup && count === 0) return null
  const noun = count === 1 ? t('common:global.nouns.channel', 'Channel') : t('common:global.nouns.channels', 'Channels')
  return (
    <HeaderButton
      isMain
      icon={<HashIcon />}
      onClick={(event) => {
        event.stopPropagation()
        newModal(<ChannelsCard groupId={groupId} />, { className: 'no-top-padding white-notch', widen: true, addShadow: true })
      }}
    >
      {hideCount || !dashboardGroup ? noun : `${count} ${noun}`}
    </HeaderButton>
  )
}
