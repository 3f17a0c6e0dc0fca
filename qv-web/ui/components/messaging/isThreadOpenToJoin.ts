import { MessageThreadType } from 'qv-core/graphql/generated/schemaTypes'
import { VIEW_PERMISSION_PRIVATE, VIEW_PERMISSION_PUBLIC, VIEW_PERMISSION_SECRET } from 'qv-core/utilities/roles'

interface JoinableThread {
  threadType?: MessageThreadType | null
  /** The server names them to those who are in or may come in. */
  participants?: readonly unknown[] | null
  group?: {
    settings?: { protectionLevel?: string | null; approvalRequired?: boolean | null } | null
    products?: readonly unknown[] | null
  } | null
}

const CLOSED_LEVELS: unknown[] = [VIEW_PERMISSION_PRIVATE, VIEW_PERMISSION_SECRET]

/** Whether who has the link may come in. The server keeps to the same rule. */
export function isThreadOpenToJoin(thread: JoinableThread | null | undefined): boolean {
  if (!thread || thread.participants === null || thread.threadType === MessageThreadType.DirectMessage) return false
  const { group } = thread
  if (!group) return true
  const { protectionLevel, approvalRequired } = group.settings ?? {}
  const needsApproval = approvalRequired && protectionLevel !== VIEW_PERMISSION_PUBLIC
  const isClosed = CLOSED_LEVELS.includes(protectionLevel) || needsApproval || group.products?.length
  return !isClosed && thread.threadType !== MessageThreadType.OfficialGroupAdminChat
}
