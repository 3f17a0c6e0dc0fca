import type { OrderRecord, TicketRecord } from '../commerce/order'
import type { InvoiceRecord } from '../commerce/paymentRecords'
import type { ProductRecord } from '../commerce/product'
import type { CommentRecord } from '../conversation/commentRecords'
import type { MessageRecord, ParticipantRecord, ThreadRecord } from '../conversation/threadRecords'
import type { ViolationRecord } from '../conversation/violation'
import type { NotificationRecord } from '../notification/notificationRecords'
import type { ShownProfile } from '../people/profile'
import type { OpenedGroup } from '../permissions/groups'
import type { UserCourseRecord } from '../quest/course'
import type { QuestRecord } from '../quest/quest'
import type { CardRecord, UserRecord } from '../store/records'

/**
 * The first argument of each type's resolvers. For types without an entry, it is whatever the resolver of the parent field has returned.
 */
export interface ParentTypes {
  Query: undefined
  Mutation: undefined
  Subscription: undefined
  ContentCard: CardRecord
  User: UserRecord & { unclaimedProfile?: ShownProfile }
  Profile: ShownProfile
  Group: OpenedGroup
  MessageThread: ThreadRecord & { messageLimit?: number | null }
  UserParticipant: ParticipantRecord
  Message: MessageRecord
  ViolationReport: ViolationRecord
  Comment: CommentRecord
  Notification: NotificationRecord
  Product: ProductRecord
  CustomerOrder: OrderRecord
  PurchaseRequest: OrderRecord['purchaseRequests'][number]
  ProductInstance: TicketRecord
  StripeInvoice: InvoiceRecord
  Quest: QuestRecord
  UserCourse: UserCourseRecord
}
