// Groups are edited in `settings`, where each setting is an entry in `generalFields.tsx`. `useGroupForm` holds the unsaved changes; all
// other values come from the cache. A tab that manages its own state passes its save function to `useTabSave`, so that the editor's one
// button saves it too.

import { lazyScreen, preloadedScreen } from '../generic/lazyScreen'
import type { EditedGroup } from './settings/groupFields'

export const GroupDashboardView = lazyScreen(() => import('./dashboard/GroupDashboardView'))
/** Replaces the post box for people who aren't members. */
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

/** Props of an editor tab that manages its own state. Its changes are saved by `useTabSave`. */
export interface GroupTabProps {
  group: EditedGroup
}
export const GroupFormController = lazyScreen(() => import('./customSignup/GroupFormController'))
/** Edits a list of custom questions. The caller keeps its state. */
export const CustomFieldCreator = lazyScreen(async () => ({
  default: (await import('./customSignup/CustomFieldCreator')).CustomFieldCreator,
}))
export const UpdatePlatformSurvey = lazyScreen(() => import('./customSignup/UpdatePlatformSurvey'))

export const GroupTemplateSelect = lazyScreen(() => import('./GroupTemplateSelect'))

/** An input for `FormGenerator` that chooses which chapters of its template a new group keeps. */
export const GroupTemplateSectionsInput = lazyScreen(() => import('./create/GroupTemplateSectionsInput'))
