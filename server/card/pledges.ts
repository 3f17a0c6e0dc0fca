import type { AddPledgeInput, PledgeKey, TaskVerifierInput } from 'qv-core/graphql/generated/schemaTypes'
import { normalizeEmail } from '../account/accounts'
import { notifyRecruit, sendRecruitClaimEmail } from '../account/emails'
import { normalizePhone } from '../account/phoneCodes'
import { prepareAccount } from '../account/signUp'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { joinAtSignup } from '../group/joining'
import { setStanding } from '../group/standing'
import { safeUrl } from '../input/safeUrl'
import { canViewContactDetails, ensureCanRespond, isGroupMember, postOf, standingIn, type Viewer, visiblePeopleAt } from '../permissions'
import { pageOf } from '../store/collection'
import { type CardRecord, cards, groups, type UserRecord, users } from '../store/records'
import { daysAgo, timestamp } from '../store/timestamp'
import { findCard, getCard } from './card'
import { slice } from './children'
import { hasMark, setMark } from './marks'
import { type ReportRecord, taskReports } from './taskReports'

const HOUR = 60 * 60 * 1000

export function canReportAgain({ refactoryPeriod, limitPerRefractoryPeriod }: PledgeKey, dates: string[], now = Date.now()): boolean {
  if (!refactoryPeriod) return true
  return dates.filter((date) => Date.parse(date) > now - refactoryPeriod * HOUR).length < (limitPerRefractoryPeriod ?? 1)
}

/** A card, and the entry of its `pledgeKeys` that describes the pledge. */
interface PledgeSource {
  card: CardRecord
  key: PledgeKey
}
const reportsOf = ({ card, key }: PledgeSource) => ({ activityId: card._id, pledgeKeyId: key._id })

interface DaysArgument {
  daysAgo?: number | null
}
const sinceDaysAgo = ({ daysAgo: days }: DaysArgument) => ({ sql: 'date >= ?', values: [days ? daysAgo(days) : ''] })

const ownReports = (viewer: Viewer, pledge: PledgeSource) =>
  viewer ? taskReports.list({ ...reportsOf(pledge), user: viewer._id }, { order: '-date' }) : []

/** The latest report of each person that the viewer may see, newest first. */
function* latestReports(viewer: Viewer, card: CardRecord) {
  const listedUsers = new Set<string>()
  for (const report of taskReports.walk({ where: { activityId: card._id }, ...visiblePeopleAt(viewer, { card }), order: '-date' })) {
    if (!listedUsers.has(report.user)) yield report
    listedUsers.add(report.user)
  }
}

function countPledgers(viewer: Viewer, card: CardRecord): number {
  const { sql, values } = visiblePeopleAt(viewer, { card })
  const onePerUser = `_id IN (SELECT _id FROM taskReports WHERE activityId = ? AND ${sql} GROUP BY user)`
  return taskReports.count({}, { sql: onePerUser, values: [card._id, ...values] })
}

const MAX_PLEDGERS = 50

function pledgeAt(viewer: Viewer, url: string | null | undefined, keyId: string | null | undefined): PledgeSource {
  const card = getCard(viewer, url)
  const key = card.pledgeItems?.pledgeKeys.find(({ _id }) => _id === keyId)
  ensure(key, 'This pledge no longer exists.')
  return { card, key }
}

/**
 * Finds or prepares the account of a recruit, and notifies them. Texts sent by the client are ignored, because anybody could use them to
 * send emails in our name.
 */
function accountFor(
  user: UserRecord,
  card: CardRecord,
  verifier: TaskVerifierInput,
  reportedIn: string | null | undefined,
): Pick<ReportRecord, 'claimedAccount' | 'hasOpenedAccount'> {
  const email = normalizeEmail(verifier.email)
  const phone = verifier.phone ? normalizePhone(verifier.phone) : undefined
  const account = email ? users.first({ email }) : undefined
  // The client sends `createAccountInGroup` only on localhost. Otherwise the recruit joins the group in which the member reported.
  const reportGroup = groups.get(reportedIn)
  const group = groups.get(verifier.createAccountInGroup) ?? (reportGroup && isGroupMember(user, reportGroup) ? reportGroup : undefined)
  ensure(!group || isGroupMember(user, group), 'Only members can bring people into a group.')
  if (account || !group || !email) {
    notifyRecruit(user, card.title, { email: email ?? undefined, phone, account })
    // A recruit of this group. Their request may have been withdrawn with an earlier report.
    if (group && account?.accountStatus === 'invited' && account.activeGroup === group._id) joinAtSignup(account, group)
    return { claimedAccount: account?._id ?? null }
  }
  const { _id } = prepareAccount(
    { email, host: user.site, profile: { firstName: verifier.name, phone: verifier.phone, country: verifier.country } },
    (recruit, address, host) => sendRecruitClaimEmail(user, recruit, address, host),
  )
  joinAtSignup(users.get(_id)!, group)
  return { claimedAccount: _id, hasOpenedAccount: true }
}

/** Withdraws a recruit's request to join, so that admins can't let in whoever has a mistyped address. */
function withdrawRequest({ claimedAccount, group: groupId }: ReportRecord) {
  const [account, group] = [users.get(claimedAccount), groups.get(groupId)]
  if (!group || account?.accountStatus !== 'invited' || standingIn(account, group) !== 'requested') return
  // The same person may have been reported twice, also by another member.
  const reports = taskReports.list({ claimedAccount }).filter((report) => report.group === groupId)
  if (reports.length === 1) setStanding(group, account._id, undefined)
}

function addReport(user: UserRecord, { url, pledgeId, group: groupId, supplement, verifier }: AddPledgeInput): CardRecord {
  const pledge = pledgeAt(user, url, pledgeId)
  const { card, key } = pledge
  const namedGroup = groups.get(groupId)
  // The report counts for the group that the client names, so the reporter has to be a member.
  const group = namedGroup && isGroupMember(user, namedGroup) ? namedGroup._id : null
  ensureCanRespond(user, card)
  const earlier = ownReports(user, pledge).map(({ date }) => date)
  ensure(!key.hidden && canReportAgain(key, earlier), 'You have already reported this. Please come back later.')
  ensure(key.reportingType !== 'REGISTER_USER' || verifier?.name?.trim(), 'Please say who you have registered.')
  taskReports.insert({
    activityId: card._id,
    pledgeKeyId: key._id,
    user: user._id,
    group,
    date: timestamp(),
    supplement: supplement ? { ...supplement, image: safeUrl(supplement.image), document: safeUrl(supplement.document) } : null,
    verifier: verifier ?? null,
    ...(verifier ? accountFor(user, card, verifier, group) : { claimedAccount: null }),
  })
  setMark('pledge', user._id, postOf(card)._id)
  return card
}

function getOwnReport(user: UserRecord, id: string): ReportRecord {
  const report = taskReports.get(id)
  ensure(report?.user === user._id, "This report no longer exists, or it isn't yours.")
  return report
}

const pledgedPost = ({ activityId }: ReportRecord) => {
  const card = cards.get(activityId)
  return card && postOf(card)._id
}

/** Deletes the report. If it was the person's last one for the post, the post also disappears from their list of pledges. */
function removeReport(report: ReportRecord) {
  withdrawRequest(report)
  taskReports.remove(report._id)
  const post = pledgedPost(report)
  if (post && !taskReports.list({ user: report.user }).some((other) => pledgedPost(other) === post))
    setMark('pledge', report.user, post, false)
}

const pledgesOf = (card: CardRecord) => card.pledgeItems && { ...card.pledgeItems, card }

const historyPage = (
  viewer: Viewer,
  card: CardRecord,
  options: { keyId?: string | null; limit?: number | null; cursor?: string | null; order?: string },
) =>
  taskReports.page({
    where: { activityId: card._id, user: viewer?._id ?? '', pledgeKeyId: options.keyId ?? undefined },
    order: options.order ?? '-date',
    limit: options.limit,
    cursor: options.cursor,
  })

export const pledgeResolvers: Resolvers = {
  Query: {
    getPledgers(_, { cardId, limit, cursor }, { viewer }) {
      const card = getCard(viewer, cardId)
      return { ...pageOf(users.getAll([...latestReports(viewer, card)].map(({ user }) => user)), limit, cursor), card }
    },
    getTaskHistory(_, { cardId, pledgeKeyId, limit, cursor, sortType }, { viewer }) {
      const card = findCard(cardId)
      return card
        ? historyPage(viewer, card, { keyId: pledgeKeyId, limit, cursor, order: sortType === 'live' ? '-date' : 'date' })
        : { hasMore: false, results: [] }
    },
  },

  Mutation: {
    addPledge: (_, { input }, { user }) => pledgesOf(addReport(user, input)),
    deletePledge(_, { url, pledgeId }, { user }) {
      const pledge = pledgeAt(user, url, pledgeId)
      const [newest] = ownReports(user, pledge)
      ensure(newest, 'You have not reported this yet.')
      removeReport(newest)
      return pledgesOf(pledge.card)
    },
    updateTaskActivity(_, { taskId, enrollEmailTemplateOverride: _template, enrollSmsBodyOverride: _text, ...verifier }, { user }) {
      const report = getOwnReport(user, taskId)
      const changed: TaskVerifierInput = { ...report.verifier, ...verifier }
      const card = cards.get(report.activityId)
      // If the address was mistyped, the recruit hasn't been notified yet, so notify them at the corrected one.
      const hasNewEmail = normalizeEmail(changed.email) !== normalizeEmail(report.verifier?.email)
      const hasNewContact = hasNewEmail || changed.phone !== report.verifier?.phone
      if (hasNewEmail) withdrawRequest(report)
      return taskReports.update(taskId, {
        verifier: changed,
        ...(hasNewEmail && { hasOpenedAccount: false }),
        ...(card && hasNewContact && accountFor(user, card, changed, report.group)),
      })
    },
    deleteTaskActivity(_, { taskId }, { user }) {
      const report = getOwnReport(user, taskId)
      removeReport(report)
      return report
    },
  },

  ContentCard: {
    pledgeItems: pledgesOf,
    userHasPledgedTo: (card, _, { viewer }) => hasMark('pledge', viewer, postOf(card)._id),
    taskHistory: (card, _, { viewer }) => historyPage(viewer, card, {}),
  },

  PledgeItems: {
    pledges: ({ card }: PledgeSource) => card.pledgeItems?.pledgeKeys.map((key) => ({ ...key, key, card })),
    pledgers: ({ card }: PledgeSource, _, { viewer }) =>
      users.getAll(slice(latestReports(viewer, card), MAX_PLEDGERS).map(({ user }) => user)),
    latestPledgerEngagement: ({ card }: PledgeSource, _, { viewer }) =>
      slice(latestReports(viewer, card), MAX_PLEDGERS).map(({ user, date }) => ({ userId: user, date })),
    totalPledges: ({ card }: PledgeSource, days) => taskReports.count({ activityId: card._id }, sinceDaysAgo(days)),
    totalPledgers: ({ card }: PledgeSource, _, { viewer }) => countPledgers(viewer, card),
  },

  Pledge: {
    canPledge: (pledge: PledgeSource, _, { viewer }) =>
      viewer !== undefined &&
      !pledge.key.hidden &&
      canReportAgain(
        pledge.key,
        ownReports(viewer, pledge).map(({ date }) => date),
      ),
    canDeletePledge: (pledge: PledgeSource, _, { viewer }) => ownReports(viewer, pledge).length > 0,
    totalPledges: (pledge: PledgeSource) => taskReports.count(reportsOf(pledge)),
    currentUsersPledges: (pledge: PledgeSource, days, { viewer }) =>
      taskReports.count({ ...reportsOf(pledge), user: viewer?._id ?? '' }, sinceDaysAgo(days)),
    /** The number of reports in which the viewer has recruited a new person. */
    currentUsersSuccessfulPledges(pledge: PledgeSource, days, { viewer }) {
      const from = sinceDaysAgo(days).values[0]
      return ownReports(viewer, pledge).filter(({ date, verifier }) => date >= from && verifier?.recruitType === 'NEW').length
    },
  },

  TaskCompletion: {
    label: ({ activityId, pledgeKeyId }: ReportRecord) =>
      cards.get(activityId)?.pledgeItems?.pledgeKeys.find(({ _id }) => _id === pledgeKeyId)?.label,
    refactoryPeriod: ({ activityId, pledgeKeyId }: ReportRecord) =>
      cards.get(activityId)?.pledgeItems?.pledgeKeys.find(({ _id }) => _id === pledgeKeyId)?.refactoryPeriod,
    // The client expects milliseconds here.
    date: ({ date }: ReportRecord) => String(Date.parse(date)),
    note: ({ supplement, verifier }: ReportRecord) => supplement?.note ?? verifier?.note,
    newRecruit: ({ verifier }: ReportRecord) => verifier?.newRecruit,
    /** Naming an email address must not reveal whose account it belongs to. */
    claimedAccount({ claimedAccount, hasOpenedAccount }: ReportRecord, _, { viewer }) {
      const account = users.get(claimedAccount)
      return account && (hasOpenedAccount || canViewContactDetails(viewer, account)) ? account : null
    },
  },
}
