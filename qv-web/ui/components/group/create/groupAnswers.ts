import { type NewGroupInput, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { slugify } from 'qv-core/utilities/text'
import type { Answers } from '../../form/formSchema'
import type { Group } from '../group'
import type { EditedGroup, GroupFields } from '../settings/groupFields'

/** The answers to the group form. */
export interface GroupAnswers extends Answers {
  groupName: string
  summary?: string
  thumbs?: { picture?: string | null; coverPhoto?: string | null }
  shortCode?: string
  groupChatroom?: boolean | null
  adminChatroom?: boolean | null
  protectionLevel?: ViewPermission | null
  approvalRequired?: boolean | null
  templateId?: string | null
  parentId?: string | null
  /** The texts typed for the cards of the template, by the card's id. */
  groupDynamicCards?: Record<string, string>
}

/** The initial answers when an existing group is edited. */
export const groupToAnswers = ({ profile, settings }: EditedGroup) => ({
  formMode: 'edit',
  groupName: profile?.full_name ?? '',
  summary: profile?.short_bio ?? '',
  thumbs: { picture: profile?.picture, coverPhoto: profile?.coverPhoto },
  shortCode: settings?.shortCode ?? '',
  alreadyValidShortCode: settings?.shortCode,
  groupChatroom: settings?.groupChatroom,
  adminChatroom: settings?.adminChatroom,
  protectionLevel: settings?.protectionLevel,
  // Only private groups can require approval. For other groups this is unanswered, so the form asks when they are made private.
  approvalRequired: settings?.protectionLevel === ViewPermission.Private ? Boolean(settings.approvalRequired) : null,
})

/** The group's fields, taken from the answers. Fields without an answer are left out. */
export function getAnsweredFields(answers: GroupAnswers): Partial<GroupFields> {
  const { groupName, summary, thumbs, shortCode, groupChatroom, adminChatroom, protectionLevel, approvalRequired } = answers
  const fields: Partial<GroupFields> = {
    name: groupName.trim(),
    summary,
    picture: thumbs?.picture,
    coverPhoto: thumbs?.coverPhoto,
    'settings.shortCode': shortCode,
    'settings.groupChatroom': groupChatroom,
    'settings.adminChatroom': adminChatroom,
    'settings.protectionLevel': protectionLevel,
    'settings.approvalRequired': approvalRequired,
  }
  const answered = Object.entries(fields).filter(([, value]) => value !== undefined && value !== null)
  return Object.fromEntries(answered)
}

/** Answers that a new group takes from its template by default. */
export const templateToAnswers = ({ profile, settings }: Pick<Group, 'profile' | 'settings'>) => ({
  thumbs: { picture: profile?.picture, coverPhoto: profile?.coverPhoto },
  groupChatroom: Boolean(settings?.groupChatroom),
  adminChatroom: Boolean(settings?.adminChatroom),
})

const answeredOnly = <Input extends object>(input: Input) =>
  Object.fromEntries(Object.entries(input).filter(([, value]) => value === false || value)) as Partial<Input>

export function getNewGroupInput(answers: GroupAnswers): NewGroupInput {
  const { groupName, summary, thumbs, templateId, parentId } = answers
  const { shortCode, protectionLevel, approvalRequired, groupChatroom, adminChatroom } = answers
  return {
    username: slugify(groupName),
    name: groupName.trim(),
    ...answeredOnly({ templateId, parentId, summary, picture: thumbs?.picture, coverPhoto: thumbs?.coverPhoto }),
    settings: answeredOnly({ shortCode, protectionLevel, approvalRequired, groupChatroom, adminChatroom }),
  }
}
