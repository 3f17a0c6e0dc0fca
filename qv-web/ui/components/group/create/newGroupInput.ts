import type { NewGroupInput, ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { slugify } from 'qv-core/utilities/text'

/** What the form about a group asks. */
export interface GroupAnswers {
  groupName: string
  summary?: string
  thumbs?: { picture?: string | null; coverPhoto?: string | null }
  shortCode?: string
  groupChatroom?: boolean | null
  adminChatroom?: boolean | null
  protectionLevel?: ViewPermission | null
  templateId?: string | null
  parentId?: string | null
}

/** What nobody has answered is left to the server, which knows the template too. */
const answeredOnly = <Input extends object>(input: Input) =>
  Object.fromEntries(Object.entries(input).filter(([, value]) => value)) as Partial<Input>

export function getNewGroupInput(answers: GroupAnswers): NewGroupInput {
  const { groupName, summary, thumbs, templateId, parentId, shortCode, protectionLevel, groupChatroom, adminChatroom } = answers
  return {
    username: slugify(groupName),
    name: groupName,
    ...answeredOnly({ templateId, parentId, summary, picture: thumbs?.picture, coverPhoto: thumbs?.coverPhoto }),
    settings: answeredOnly({ shortCode, protectionLevel, groupChatroom, adminChatroom }),
  }
}
