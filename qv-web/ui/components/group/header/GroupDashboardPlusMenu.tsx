import { useCurrentUser } from 'qv-core/client/currentUser'
import { useTranslation } from 'react-i18next'
import { PlusIcon } from '../../../dsc/icons'
import { DropdownMenu } from '../../../dsc/menu/DropdownMenu'
import { useModal } from '../../../dsc/overlay/useModal'
import { CARD_EVENT, CARD_MOBILIZATION, CARD_PLEDGE, CARD_VOLUNTEER } from '../../card/cardTypes'
import { useReopenedForm } from '../../editing/storedFormDraft'
import type { DashboardActions } from '../dashboard/dashboardActions'
import type { Group } from '../group'
import { GroupCreateChannel, NewGroupTemplateForm } from '../screens'
import { getPlusMenu } from './plusMenu'

interface GroupDashboardPlusMenuProps {
  group: Group
  actions: DashboardActions
  className?: string
}

/** Everything that an admin can add to a group. */
export function GroupDashboardPlusMenu({ group, actions, className }: GroupDashboardPlusMenuProps) {
  const { handleAnnouncementPostBox, handleMobilizationForm, handleEventGroupForm } = actions
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { newModal } = useModal()
  const bookURL = group.channelsBook?.url ?? ''

  const createSubgroup = () => newModal(<NewGroupTemplateForm createSubgroup parentId={group._id} />)
  const createChannel = () => newModal(<GroupCreateChannel bookURL={bookURL} />)
  useReopenedForm(group._id, { subgroup: createSubgroup })
  useReopenedForm(bookURL, { channel: createChannel })

  const menuList = getPlusMenu(
    group,
    currentUser,
    {
      announce: handleAnnouncementPostBox,
      createSubgroup,
      createChannel,
      createJob: () => handleMobilizationForm(CARD_MOBILIZATION),
      createVolunteerPost: () => handleMobilizationForm(CARD_VOLUNTEER),
      createCampaign: () => handleMobilizationForm(CARD_PLEDGE),
      createEvent: () => handleMobilizationForm(CARD_EVENT),
      createEventGroup: handleEventGroupForm,
    },
    t,
  )
  if (menuList.length === 0) return null
  return (
    <DropdownMenu
      menuList={menuList}
      buttonClass={className}
      ariaLabel={t('common:global.verbs.create', 'Create')}
      menuXOffsetOverride={0}
      menuYOffsetOverride={6}
    >
      <PlusIcon />
    </DropdownMenu>
  )
}
