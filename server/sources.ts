import type { OrderRecord, TicketRecord } from './commerce/order'
import type { InvoiceRecord } from './commerce/paymentRecords'
import type { ProductRecord } from './commerce/product'
import type { CommentRecord } from './conversation/comment'
import type { MessageRecord, ParticipantRecord, ThreadRecord } from './conversation/thread'
import type { ViolationRecord } from './conversation/violation'
import type { NotificationRecord } from './notification/notification'
import type { ShownProfile } from './people/profile'
import type { UserCourseRecord } from './quest/course'
import type { QuestRecord } from './quest/quest'
import type { CardRecord, UserRecord } from './records'
import type { ShownGroup } from './rights/groups'

/** What a resolver of each type is handed; types without an entry take whatever their parent gave. */
export interface Sources {
  Query: undefined
  Mutation: undefined
  Subscription: undefined
  ContentCard: CardRecord
  User: UserRecord & { told?: ShownProfile }
  Profile: ShownProfile
  Group: ShownGroup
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
