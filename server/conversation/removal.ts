import { removeNotifications } from '../notification/notify'
import type { GroupRecord } from '../store/records'
import { removeAttachment } from './attachment'
import { type MessageRecord, messages, setParticipants, threads } from './threadRecords'

export function removeMessage({ _id, attachment, thread, created }: MessageRecord) {
  messages.remove(_id)
  // A message that was deleted before it was read must not leave the conversation unread.
  if (threads.get(thread)?.spoken === created)
    threads.update(thread, { spoken: messages.page({ where: { thread }, order: '-created', limit: 1 }).results[0]?.created ?? null })
  removeAttachment(attachment)
  removeNotifications(_id)
}

export function removeThread(thread: string) {
  threads.remove(thread)
  for (const message of messages.list({ thread })) removeMessage(message)
  setParticipants(thread, new Set())
}

export function removeChatsOf(group: GroupRecord) {
  for (const { _id } of threads.list({ group: group._id })) removeThread(_id)
}
