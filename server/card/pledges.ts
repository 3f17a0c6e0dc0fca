import type { AddPledgeInput, PledgeKey, TaskVerifierInput } from 'qv-core/graphql/generated/schemaTypes'
import { emailAddress } from '../account/accounts'
import { tellRecruit, welcomeRecruit } from '../account/letters'
import { phoneNumber } from '../account/phoneCodes'
import { prepareAccount } from '../account/signUp'
import type { Resolvers } from '../context'
import { signUpFor } from '../group/joining'
import { type CardRecord, cards, groups, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { belongsToGroup, listedAt, postOf, readsContact, type Viewer } from '../rights'
import { safeAddress } from '../safeAddress'
import { pageOf } from '../store/collection'
import { daysAgo, moment } from '../store/moment'
import { findCard, seenCard } from './card'
import { slice } from './children'
import { mark, marked } from './marks'
import { type ReportRecord, taskReports } from './taskReports'

const HOUR = 60 * 60 * 1000

/** Whether a pledge may be reported once more, by the moments of the earlier reports. */
export function mayReport({ refactoryPeriod, limitPerRefractoryPeriod }: PledgeKey, dates: string[], now = Date.now()): boolean {
  if (!refactoryPeriod) return true
  return dates.filter((date) => Date.parse(date) > now - refactoryPeriod * HOUR).length < (limitPerRefractoryPeriod ?? 1)
}

interface PledgeSource {
  card: CardRecord
  key: PledgeKey
}
const reportsOf = ({ card, key }: PledgeSource) => ({ activityId: card._id, pledgeKeyId: key._id })

interface Count {
  daysAgo?: number | null
}
const since = ({ daysAgo: days }: Count) => ({ sql: 'date >= ?', values: [days ? daysAgo(days) : ''] })

const ownReports = (viewer: Viewer, pledge: PledgeSource) =>
  viewer ? taskReports.list({ ...reportsOf(pledge), user: viewer._id }, { order: '-date' }) : []

/** The newest report of everybody whom the viewer is shown, the newest first. */
function* latestReports(viewer: Viewer, card: CardRecord) {
  const told = new Set<string>()
  for (const report of taskReports.walk({ where: { activityId: card._id }, ...listedAt(viewer, { card }), order: '-date' })) {
    if (!told.has(report.user)) yield report
    told.add(report.user)
  }
}

function countPledgers(viewer: Viewer, card: CardRecord): number {
  const { sql, values } = listedAt(viewer, { card })
  const onceEach = `_id IN (SELECT _id FROM taskReports WHERE activityId = ? AND ${sql} GROUP BY user)`
  return taskReports.count({}, { sql: onceEach, values: [card._id, ...values] })
}

const MOST_SHOWN = 50

function pledgeAt(viewer: Viewer, url: string | null | undefined, keyId: string | null | undefined): PledgeSource {
  const card = seenCard(viewer, url)
  const key = card.pledgeItems?.pledgeKeys.find(({ _id }) => _id === keyId)
  demand(key, 'This pledge is gone.')
  return { card, key }
}

/**
 * The account of a person whom somebody registers: the one he has, or one that waits for him in the group. He hears of it in
 * our own words; a client may name others, but then anybody could have anything written in our name.
 */
function accountFor(
  user: UserRecord,
  card: CardRecord,
  verifier: TaskVerifierInput,
  reportedIn: string | null | undefined,
): Pick<ReportRecord, 'claimedAccount' | 'hasOpenedAccount'> {
  const email = emailAddress(verifier.email)
  const phone = verifier.phone ? phoneNumber(verifier.phone) : undefined
  const known = email ? users.first({ email }) : undefined
  // Only on a developer's machine the client names a group for him; elsewhere he comes into the one in which the member reports.
  const own = groups.get(reportedIn)
  const group = groups.get(verifier.createAccountInGroup) ?? (own && belongsToGroup(user, own) ? own : undefined)
  if (known || !group || !email) {
    tellRecruit(user, card.title, { email: email ?? undefined, phone, account: known })
    return { claimedAccount: known?._id ?? null }
  }
  demand(belongsToGroup(user, group), 'Only members bring people into a group.')
  const { _id } = prepareAccount(
    { email, host: user.site, profile: { firstName: verifier.name, phone: verifier.phone, country: verifier.country } },
    welcomeRecruit,
  )
  signUpFor(users.get(_id)!, group)
  return { claimedAccount: _id, hasOpenedAccount: true }
}

function report(user: UserRecord, { url, pledgeId, group, supplement, verifier }: AddPledgeInput): CardRecord {
  const pledge = pledgeAt(user, url, pledgeId)
  const { card, key } = pledge
  const earlier = ownReports(user, pledge).map(({ date }) => date)
  demand(!key.hidden && mayReport(key, earlier), 'You have reported this already. Please come back later.')
  demand(key.reportingType !== 'REGISTER_USER' || verifier?.name?.trim(), 'Please say whom you have registered.')
  taskReports.insert({
    activityId: card._id,
    pledgeKeyId: key._id,
    user: user._id,
    group: group ?? null,
    date: moment(),
    supplement: supplement ? { ...supplement, image: safeAddress(supplement.image), document: safeAddress(supplement.document) } : null,
    verifier: verifier ?? null,
    ...(verifier ? accountFor(user, card, verifier, group) : { claimedAccount: null }),
  })
  mark('pledge', user._id, postOf(card)._id)
  return card
}

function ownReport(user: UserRecord, id: string): ReportRecord {
  const own = taskReports.get(id)
  demand(own?.user === user._id, 'This report is gone, or not yours.')
  return own
}

const pledgedPost = ({ activityId }: ReportRecord) => {
  const card = cards.get(activityId)
  return card && postOf(card)._id
}

/** Whoever has nothing reported at a post any more isn't listed there either. */
function takeBack(own: ReportRecord) {
  taskReports.remove(own._id)
  const post = pledgedPost(own)
  if (post && !taskReports.list({ user: own.user }).some((other) => pledgedPost(other) === post)) mark('pledge', own.user, post, false)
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
      const card = seenCard(viewer, cardId)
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
    addPledge: (_, { input }, { user }) => pledgesOf(report(user, input)),
    deletePledge(_, { url, pledgeId }, { user }) {
      const pledge = pledgeAt(user, url, pledgeId)
      const [newest] = ownReports(user, pledge)
      demand(newest, 'You have not reported this yet.')
      takeBack(newest)
      return pledgesOf(pledge.card)
    },
    updateTaskActivity(_, { taskId, enrollEmailTemplateOverride: _template, enrollSmsBodyOverride: _text, ...verifier }, { user }) {
      const own = ownReport(user, taskId)
      const changed: TaskVerifierInput = { ...own.verifier, ...verifier }
      const card = cards.get(own.activityId)
      // At a mistyped address nobody has heard of it.
      const isElsewhere = emailAddress(changed.email) !== emailAddress(own.verifier?.email) || changed.phone !== own.verifier?.phone
      return taskReports.update(taskId, { verifier: changed, ...(card && isElsewhere && accountFor(user, card, changed, own.group)) })
    },
    deleteTaskActivity(_, { taskId }, { user }) {
      const own = ownReport(user, taskId)
      takeBack(own)
      return own
    },
  },

  ContentCard: {
    pledgeItems: pledgesOf,
    userHasPledgedTo: (card, _, { viewer }) => marked('pledge', viewer, postOf(card)._id),
    taskHistory: (card, _, { viewer }) => historyPage(viewer, card, {}),
  },

  PledgeItems: {
    pledges: ({ card }: PledgeSource) => card.pledgeItems?.pledgeKeys.map((key) => ({ ...key, key, card })),
    pledgers: ({ card }: PledgeSource, _, { viewer }) =>
      users.getAll(slice(latestReports(viewer, card), MOST_SHOWN).map(({ user }) => user)),
    latestPledgerEngagement: ({ card }: PledgeSource, _, { viewer }) =>
      slice(latestReports(viewer, card), MOST_SHOWN).map(({ user, date }) => ({ userId: user, date })),
    totalPledges: ({ card }: PledgeSource, days) => taskReports.count({ activityId: card._id }, since(days)),
    totalPledgers: ({ card }: PledgeSource, _, { viewer }) => countPledgers(viewer, card),
  },

  Pledge: {
    canPledge: (pledge: PledgeSource, _, { viewer }) =>
      viewer !== undefined &&
      !pledge.key.hidden &&
      mayReport(
        pledge.key,
        ownReports(viewer, pledge).map(({ date }) => date),
      ),
    canDeletePledge: (pledge: PledgeSource, _, { viewer }) => ownReports(viewer, pledge).length > 0,
    totalPledges: (pledge: PledgeSource) => taskReports.count(reportsOf(pledge)),
    currentUsersPledges: (pledge: PledgeSource, days, { viewer }) =>
      taskReports.count({ ...reportsOf(pledge), user: viewer?._id ?? '' }, since(days)),
    /** Those that have won somebody new. */
    currentUsersSuccessfulPledges(pledge: PledgeSource, days, { viewer }) {
      const from = since(days).values[0]
      return ownReports(viewer, pledge).filter(({ date, verifier }) => date >= from && verifier?.recruitType === 'NEW').length
    },
  },

  TaskCompletion: {
    label: ({ activityId, pledgeKeyId }: ReportRecord) =>
      cards.get(activityId)?.pledgeItems?.pledgeKeys.find(({ _id }) => _id === pledgeKeyId)?.label,
    refactoryPeriod: ({ activityId, pledgeKeyId }: ReportRecord) =>
      cards.get(activityId)?.pledgeItems?.pledgeKeys.find(({ _id }) => _id === pledgeKeyId)?.refactoryPeriod,
    // Screens read milliseconds here.
    date: ({ date }: ReportRecord) => String(Date.parse(date)),
    note: ({ supplement, verifier }: ReportRecord) => supplement?.note ?? verifier?.note,
    newRecruit: ({ verifier }: ReportRecord) => verifier?.newRecruit,
    /** An address alone doesn't tell whose it is. */
    claimedAccount({ claimedAccount, hasOpenedAccount }: ReportRecord, _, { viewer }) {
      const account = users.get(claimedAccount)
      return account && (hasOpenedAccount || readsContact(viewer, account)) ? account : null
    },
  },
}
