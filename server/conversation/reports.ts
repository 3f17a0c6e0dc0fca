import type { ViolationReportInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { findEntity } from '../api/entity'
import { visibleCommenter } from '../card/author'
import { ensure } from '../errors'
import { activeAdministratorsOf } from '../group/standing'
import { escapeMarkdown, previewOf } from '../input/plainText'
import { reviewersAmong } from '../notification/audience'
import { deliverReport } from '../notification/notify'
import { templates } from '../notification/templates'
import { groupOfCard } from '../permissions'
import { cards, groups, type UserRecord, users } from '../store/records'
import { comments } from './commentRecords'
import { messages, threads } from './threadRecords'
import { addViolation } from './violation'

/** Characters of a reported text that the reviewers can read even after its author has changed or deleted it. */
export const MAX_QUOTED = 1000

const nameOf = ({ profile }: UserRecord) => `**${escapeMarkdown(profile.full_name)}**`

/**
 * Who wrote the comment or message, and where. Reviewers may have no access to a conversation, so a message links to its group or else its
 * author. Admins of a group can't open the profiles of members who have blocked them.
 */
function findReported({ subjectId, subjectType }: ViolationReportInput) {
  const comment = subjectType === 'COMMENT' ? comments.get(subjectId) : undefined
  const card = cards.get(comment?.stream)
  if (comment && card) {
    const { target, link } = templates.CREATE({ card, comment, preview: '' })
    const { creator: author, body: text } = comment
    return { kind: 'comment', author, shownAuthor: visibleCommenter(comment), group: groupOfCard(card), text, target, link }
  }
  const message = subjectType === 'MESSAGE' ? messages.get(subjectId) : undefined
  if (!message) return undefined
  const { author, text, thread } = message
  const target = { collection: 'USER', id: author } as const
  const group = groups.get(threads.get(thread)?.group)
  return { kind: 'message', author, shownAuthor: users.get(author), group, text, target, link: group ? `/g/${group._id}` : `/u/${author}` }
}

function notifyReviewers(reporter: UserRecord, input: ViolationReportInput) {
  const reported = findReported(input)
  if (!reported) return
  const { kind, author, shownAuthor, group, text, target, link } = reported
  const what = shownAuthor ? `a ${kind} by ${nameOf(shownAuthor)}` : `a ${kind}`
  const body = `${nameOf(reporter)} reports ${what}: ${escapeMarkdown(previewOf(text, MAX_QUOTED)) || 'an attachment'}`
  const reviewers = reviewersAmong(group ? activeAdministratorsOf(group) : [], [author, reporter._id])
  deliverReport(reporter, reviewers, 'adminAnnouncement', { target, body, link, key: `${input.subjectId}:${reporter._id}` })
}

export const reportResolvers: Resolvers = {
  Mutation: {
    reportViolation(_, { input }, { user }) {
      ensure(findEntity(user, input.subjectType, input.subjectId), 'There is nothing to report any more.')
      notifyReviewers(user, input)
      return addViolation(user, input)
    },
  },
  ViolationReport: {
    subject: ({ subject, subjectType }, _, { viewer }) => findEntity(viewer, subjectType, subject),
    reporter: ({ reporter }) => users.get(reporter),
  },
}
