import { forgetNotices } from '../notification/notify'
import type { GroupRecord } from '../records'
import { detach } from './attachment'
import { type MessageRecord, messages, participants, threads } from './thread'

export function removeMessage({ _id, attachment }: MessageRecord) {
  messages.remove(_id)
  detach(attachment)
  forgetNotices(_id)
}

export function removeThread(thread: string) {
  for (const message of messages.list({ thread })) removeMessage(message)
  participants.removeWhere({ thread })
  threads.remove(thread)
}

/** For a group that is deleted. */
export function removeChatsOf(group: GroupRecord) {
  for (const { _id } of threads.list({ group: group._id })) removeThread(_id)
}
