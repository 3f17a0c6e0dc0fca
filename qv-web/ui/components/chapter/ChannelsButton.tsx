import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { HashIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import { ChannelsCard } from '../group/screens'
import { useNavigationState } from '../navigation/NavigationState'

/** Opens a group's channels from its directory. */
export function ChannelsButton({ groupId }: { groupId: string }) {
  const { t } = useTranslation()
  const { newModal } = useModal()
  const { setChannelOpenState } = useNavigationState()

  function showChannels() {
    setChannelOpenState(true)
    newModal(<ChannelsCard groupId={groupId} />, { className: 'no-top-padding white-notch' })
  }
  return (
    <Button size="small" variant="secondary" icon={<HashIcon size={16} />} onClick={showChannels}>
      {t('common:global.nouns.channels', 'Channels')}
    </Button>
  )
}
