import type { CurrentUser } from 'qv-core/client/currentUser'
import type { ProductOfferFragment } from 'qv-core/graphql/user/generated/fragments'
import { lazyScreen } from '../generic/lazyScreen'
import { notBuiltYet } from '../generic/NotBuiltYet'
import type { DashboardGroup, Group } from './group'

// What a group's dashboard opens: its own panels, and screens of other features. Those that aren't there yet become lazy
// imports too.

export const GroupMembers = lazyScreen(() => import('./members/GroupMembers'))
export const ChannelsCard = lazyScreen(() => import('./channels/ChannelsCard'))
export const GroupCreateChannel = lazyScreen(() => import('./channels/GroupCreateChannel'))
export const AnnouncementForm = lazyScreen(() => import('../composer/AnnouncementForm'))
export const NewPostContainer = lazyScreen(() => import('../composer/NewPostContainer'))
export const ProfileQuickView = lazyScreen(() => import('../social/ProfileQuickView'))
export const SubgroupListModal = lazyScreen(() => import('./header/SubgroupListModal'))

interface GroupProps {
  group: Pick<Group, '_id'>
}

interface CheckoutProps extends GroupProps {
  product?: Pick<ProductOfferFragment, '_id'> | null
  quantity: number
}
export const Checkout = notBuiltYet<CheckoutProps>('Checkout')
export const ManageMembership = notBuiltYet<GroupProps>('Your membership')
export const TicketViewer = notBuiltYet<{ orderId?: string; groupId?: string }>('Your tickets')
export const ConnectedAccountSuccess = notBuiltYet<GroupProps>('Merchant account')
export const ConnectedAccountRefresh = notBuiltYet('Merchant account')

export const EditEventGroup = notBuiltYet<GroupProps>('Edit event')
export const CreateEventGroupForm = notBuiltYet<{ parentId: string }>('New event group')
export const CreateEventListingForm = notBuiltYet<{ distinctChannelDestination: DistinctChannel }>('New event')

/** Where a group's posts of one kind are gathered. */
export interface DistinctChannel {
  groupId: string
  subtype: string
}
interface CreatePostFormProps {
  type: string
  distinctChannelDestination: DistinctChannel
  closeModalHandler(): void
}
export const CreatePostForm = notBuiltYet<CreatePostFormProps>('New post')

interface UpdateGroupEditorProps {
  group: DashboardGroup
  tableOfContents: readonly unknown[]
  hiddenTabs?: readonly string[]
  firstTab?: string
  handleSubmit(): void
  handleClose(): void
}
export const UpdateGroupEditor = notBuiltYet<UpdateGroupEditorProps>('Edit group')
export const NewGroupTemplateForm = notBuiltYet<{ createSubgroup: boolean; parentId?: string }>('New group')
export const GroupAnalyticsDashboard = notBuiltYet<GroupProps & { currentUser?: CurrentUser | null }>('Analytics')
