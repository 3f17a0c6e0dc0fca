import type { MessageThreadType } from 'qv-core/graphql/generated/schemaTypes'
import { marks, setMark } from '../card/marks'
import { isGroupMember, isParticipant, isThreadOpenToJoin, type Viewer } from '../permissions'
import { type GroupRecord, memberships, type Standing } from '../store/records'
import { timestamp } from '../store/timestamp'
import { setParticipants, type ThreadRecord, threads } from './threadRecords'

const chats = {
  OFFICIAL_GROUP_CHAT: { setting: 'groupChatroom', standing: ['admin', 'member'] },
  OFFICIAL_GROUP_ADMIN_CHAT: { setting: 'adminChatroom', standing: ['admin'] },
} as const satisfies { [Type in MessageThreadType]?: { setting: keyof GroupRecord['settings']; standing: Standing[] } }

type OfficialChat = keyof typeof chats

export const groupChat = (group: GroupRecord, threadType: OfficialChat): ThreadRecord | undefined =>
  threads.list({ group: group._id }).find((thread) => thread.threadType === threadType)

/** The group's chat if it is turned on, for members who are in it or can rejoin it. */
export function chatFor(viewer: Viewer, group: GroupRecord, threadType: OfficialChat): ThreadRecord | null {
  const chat = group.settings[chats[threadType].setting] && isGroupMember(viewer, group) ? groupChat(group, threadType) : undefined
  return chat && (isParticipant(viewer, chat._id) || isThreadOpenToJoin(viewer, chat)) ? chat : null
}

/**
 * Updates the participants of a group's chats. Call it when members, admins or settings have changed. If `person` is given, only that
 * person is added or removed.
 */
export function syncGroupChats(group: GroupRecord, person?: string) {
  for (const threadType of Object.keys(chats) as OfficialChat[]) {
    const { setting, standing } = chats[threadType]
    const existing = groupChat(group, threadType)
    // Templates get no chats, but a group that becomes a template keeps those that it has.
    const isOn = group.settings[setting] && (existing !== undefined || !group.isTemplate)
    const thread = existing ?? (isOn ? openChat(group, threadType) : undefined)
    if (!thread) continue
    // When the chat is created, all members are added, not only `person`.
    const user = existing && person
    const chatMembers = isOn ? memberships.list({ group: group._id, standing, user }).map((each) => each.user) : []
    const next = new Set(chatMembers)
    // Members who left the chat aren't added to it again, unless they have left the group in between.
    for (const each of marks.list({ kind: 'leave', target: thread._id, user }))
      if (!next.delete(each.user)) setMark('leave', each.user, thread._id, false)
    setParticipants(thread._id, next, user)
  }
}

function openChat(group: GroupRecord, threadType: OfficialChat) {
  const created = timestamp()
  return threads.insert({ threadType, displayName: null, displayIcon: null, group: group._id, created, updated: created, spoken: null })
}
