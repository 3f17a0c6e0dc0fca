import { forgetNotices } from '../notification/notify'
import type { GroupRecord } from '../records'
import { detach } from './attachment'
import { type MessageRecord, messages, setParticipants, threads } from './thread'

export function removeMessage({ _id, attachment, thread, created }: MessageRecord) {
  messages.remove(_id)
  // What is taken back before it was read leaves nothing to read.
  if (threads.get(thread)?.spoken === created)
    threads.update(thread, { spoken: messages.page({ where: { thread }, order: '-created', limit: 1 }).results[0]?.created ?? null })
  detach(attachment)
  forgetNotices(_id)
}

export function removeThread(thread: string) {
  threads.remove(thread)
  for (const message of messages.list({ thread })) removeMessage(message)
  setParticipants(thread, new Set())
}

/** For a group that is deleted. */
export function removeChatsOf(group: GroupRecord) {
  for (const { _id } of threads.list({ group: group._id })) removeThread(_id)
}
