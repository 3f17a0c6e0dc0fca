import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { DashboardGroup } from './group'

export const GroupDashboardView = lazyScreen(() => import('./dashboard/GroupDashboardView'))
export const GroupMembers = lazyScreen(() => import('./members/GroupMembers'))
export const GroupNavigation = lazyScreen(() => import('./switcher/GroupNavigation'))
export const SubgroupListModal = lazyScreen(() => import('./header/SubgroupListModal'))
export const ChannelsCard = lazyScreen(() => import('./channels/ChannelsCard'))
export const GroupCreateChannel = lazyScreen(() => import('./channels/GroupCreateChannel'))
export const MetaChannelCardBody = lazyScreen(() => import('./channels/MetaChannelCardBody'))

export const NewGroupTemplateForm = lazyScreen(() => import('./create/NewGroupTemplateForm'))
export const CreateGroupFlow = lazyScreen(() => import('./create/CreateGroupFlow'))

interface UpdateGroupEditorProps {
  group: DashboardGroup
  tableOfContents: readonly unknown[]
  hiddenTabs?: readonly string[]
  firstTab?: string
  handleSubmit(): void
  handleClose(): void
}
export const UpdateGroupEditor = notBuiltYet<UpdateGroupEditorProps>('Edit group')

export const GroupTemplateSelect = lazyScreen(() => import('./GroupTemplateSelect'))

/** An input of forms. */
export const GroupTemplateSectionsInput = lazyScreen(() => import('./create/GroupTemplateSectionsInput'))
