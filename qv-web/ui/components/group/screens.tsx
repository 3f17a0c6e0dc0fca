// A group is changed in `settings`, where a setting is a line in `generalFields.tsx`. `useGroupForm` holds what was changed
// and shows everything else as the cache has it. A tab that looks after itself gives its save to `useTabSave`: the editor's
// one button saves it too.

import { lazyScreen, preloadedScreen } from '../generic/lazyScreen'
import type { EditedGroup } from './settings/groupFields'

export const GroupDashboardView = lazyScreen(() => import('./dashboard/GroupDashboardView'))
/** Wherever a member would write. */
export const JoinToPost = lazyScreen(() => import('./actions/JoinToPost'))
export const GroupMembers = lazyScreen(() => import('./members/GroupMembers'))
export const GroupNavigation = preloadedScreen(() => import('./switcher/GroupNavigation'))
export const SubgroupListModal = lazyScreen(() => import('./header/SubgroupListModal'))
export const ChannelsCard = lazyScreen(() => import('./channels/ChannelsCard'))
export const GroupCreateChannel = lazyScreen(() => import('./channels/GroupCreateChannel'))
export const MetaChannelCardBody = lazyScreen(() => import('./channels/MetaChannelCardBody'))

export const NewGroupTemplateForm = lazyScreen(() => import('./create/NewGroupTemplateForm'))
export const CreateGroupFlow = lazyScreen(() => import('./create/CreateGroupFlow'))
export const EditGroupFlow = lazyScreen(() => import('./create/EditGroupFlow'))

export const UpdateGroupEditor = lazyScreen(() => import('./settings/UpdateGroupEditor'))

/** A tab of the editor that looks after itself: `useTabSave` has the editor's button save it. */
export interface GroupTabProps {
  group: EditedGroup
}
export const GroupFormController = lazyScreen(() => import('./customSignup/GroupFormController'))
/** Builds the questions of whoever asks some; the caller keeps them. */
export const CustomFieldCreator = lazyScreen(async () => ({
  default: (await import('./customSignup/CustomFieldCreator')).CustomFieldCreator,
}))
export const UpdatePlatformSurvey = lazyScreen(() => import('./customSignup/UpdatePlatformSurvey'))

export const GroupTemplateSelect = lazyScreen(() => import('./GroupTemplateSelect'))

/** An input of forms. */
export const GroupTemplateSectionsInput = lazyScreen(() => import('./create/GroupTemplateSectionsInput'))
