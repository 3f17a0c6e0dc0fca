import type { Resolvers } from '../api/context'
import { MAX_QUOTED } from '../conversation/reports'
import { ensure } from '../errors'
import { previewOf } from '../input/plainText'
import { editorsOf, reviewersAmong } from '../notification/audience'
import { deliverReport } from '../notification/notify'
import { templates } from '../notification/templates'
import { canManageCard, hasConfirmedContact, isAuthor, isCardAdmin, type Viewer } from '../permissions'
import { type CardRecord, cards, type UserRecord, users } from '../store/records'
import { daysAgo } from '../store/timestamp'
import { visibleAuthor } from './author'
import { getCard } from './card'
import { hasMark, marks, setMark } from './marks'

// Moderation of cards. A report hides the card from the user who sent it, and is sent to the admins. Three reports from established members
// also hide the card from all other readers until an admin has reviewed it. All reports reach the admins, but only some count, because one
// person can have many accounts: they could otherwise hide everything that others post.

const REPORTS_TO_HIDE = 3

/** How many of a member's reports count per month. Reports of cards that have been deleted since don't use up this limit. */
const MAX_COUNTED = 5
const MONTH = 30

const WEEK = 7 * 24 * 60 * 60 * 1000
/** A community counts as new if, when the card was published, fewer accounts than this were more than a week old. */
const ESTABLISHED_MEMBERS = 10

/**
 * Whether the user's account is confirmed and was a week old when the card was published. In a new community, the account only has to be
 * older than the card.
 */
function isEstablished(user: UserRecord, card: CardRecord): boolean {
  const published = Date.parse(card.date?.publish ?? '')
  const isNewCommunity = users.count({}, { sql: 'created < ?', values: [published - WEEK] }) < ESTABLISHED_MEMBERS
  return hasConfirmedContact(user) && user.created < published - (isNewCommunity ? 0 : WEEK)
}

const countReports = (user: UserRecord) =>
  marks.count({ kind: 'flag', user: user._id }, { sql: 'at > ?', values: [Date.parse(daysAgo(MONTH))] })

export const isHiddenByReports = ({ flags = 0 }: CardRecord) => flags >= REPORTS_TO_HIDE

/** Authors can't dismiss reports of their own posts, unless they are admins of the group or library. */
const canDismissReports = (viewer: Viewer, card: CardRecord) =>
  viewer !== undefined && (isCardAdmin(viewer, card) || (canManageCard(viewer, card) && !isAuthor(viewer, card)))

export const reportResolvers: Resolvers = {
  Mutation: {
    flagContent(_, { url, reason }, { user }) {
      const card = getCard(user, url)
      if (!setMark('flag', user._id, card._id)) return card
      // Authors must not learn who has reported their posts.
      const reviewers = reviewersAmong(editorsOf(card), [card.author, user._id])
      // The author may delete the post before a reviewer has opened it.
      const quote = [visibleAuthor(undefined, card)?.profile.full_name, previewOf(card.body, MAX_QUOTED)].filter(Boolean).join(': ')
      const text = [reason?.trim(), quote && `(${quote})`].filter(Boolean).join(' ')
      deliverReport(user, reviewers, 'UPDATE', templates.UPDATE({ actor: user, card, action: 'has reported', text }))
      const isCounted = isEstablished(user, card) && countReports(user) <= MAX_COUNTED
      return isCounted ? cards.update(card._id, { flags: (card.flags ?? 0) + 1 }) : card
    },
    dismissReports(_, { url }, { user }) {
      const card = getCard(user, url)
      ensure(canDismissReports(user, card), 'Only an administrator can show this again.')
      // Only remove the admin's own report. The others stay, so that the same people can't report the card a second time.
      setMark('flag', user._id, card._id, false)
      return cards.update(card._id, { flags: 0 })
    },
  },
  ContentCard: {
    defaultHidden: (card, _, { viewer }) =>
      hasMark('flag', viewer, card._id) || (isHiddenByReports(card) && !canDismissReports(viewer, card)),
    isHiddenByReports: (card, _, { viewer }) => isHiddenByReports(card) && canDismissReports(viewer, card),
  },
}
