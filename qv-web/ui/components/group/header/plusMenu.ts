import type { TFunction } from 'i18next'
import type { CurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { MenuItem } from '../../../dsc/menu/menuItem'
import { CARD_CHAPTER } from '../../card/cardTypes'
import { EVENT_TYPES } from '../../event/eventTypes'
import { canCreate } from '../../shelf/canCreate'
import type { Group } from '../group'

export interface PlusMenuActions {
  announce(): void
  createSubgroup(): void
  createChannel(): void
  createJob(): void
  createVolunteerPost(): void
  createCampaign(): void
  createEvent(): void
  createEventGroup(): void
}

export function getPlusMenu(
  group: Pick<Group, 'shelf' | 'channelsBook' | 'currentUserIsAdmin'>,
  user: CurrentUser | null | undefined,
  actions: PlusMenuActions,
  t: TFunction,
): MenuItem[] {
  const text = (key: string, english: string) => t(`common:imports.qvWeb.ui.components.group.groupDashboard.plus_button.${key}`, english)
  const isAdmin = group.currentUserIsAdmin
  const hasChannels = isAdmin && group.channelsBook && canCreate(user, CARD_CHAPTER)
  const hasEventGroups = getBrandedConfig().eventTypes?.includes(EVENT_TYPES.EVENT_GROUP)

  const entries: [isOffered: unknown, entry: MenuItem][] = [
    [
      group.shelf?.url,
      { id: 1, title: text('send_announcement', 'Send Announcement'), iconKey: 'Announcement', onClick: actions.announce },
    ],
    [isAdmin, { id: 3, title: text('create_subgroup', 'Create Subgroup'), iconKey: 'Plus', onClick: actions.createSubgroup }],
    [hasChannels, { id: 2, title: text('create_channel', 'Create Channel'), iconKey: 'Channels', onClick: actions.createChannel }],
    [hasChannels, { id: 4, title: text('create_job_post', 'Create Job Post'), iconKey: 'Job', onClick: actions.createJob }],
    [
      hasChannels,
      { id: 5, title: text('create_volunteer_post', 'Create Volunteer Post'), iconKey: 'Volunteer', onClick: actions.createVolunteerPost },
    ],
    [
      hasChannels,
      { id: 6, title: text('create_action_campaign', 'Create Action Campaign'), iconKey: 'Rocket', onClick: actions.createCampaign },
    ],
    [
      hasChannels,
      { id: 7, title: text('create_event_listing', 'Create Event Listing'), iconKey: 'Calendar', onClick: actions.createEvent },
    ],
    [
      hasEventGroups,
      { id: 8, title: text('create_event_group', 'Create Event Group'), iconKey: 'Calendar', onClick: actions.createEventGroup },
    ],
  ]
  return entries.filter(([isOffered]) => isOffered).map(([, entry]) => entry)
}
