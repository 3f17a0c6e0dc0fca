import type { ApplicationStatus, PostingSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { editorsOf } from '../notification/audience'
import { notify } from '../notification/notify'
import { toStoredAnswers } from '../people/customFields'
import { canEditCard, canSpeakTo, ensureCanRespond, type Viewer } from '../permissions'
import { type ApplicationRecord, applicationOf, applications, type CardRecord, cards, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { visibleActor } from './author'
import { findCard, getCard, redactCard } from './card'

type StatusChange = `${ApplicationStatus} to ${ApplicationStatus}`
const BY_EDITOR: StatusChange[] = ['OPEN to ACCEPTED', 'OPEN to REJECTED', 'ACCEPTED to OPEN', 'REJECTED to OPEN']
const BY_APPLICANT: StatusChange[] = ['OPEN to CANCELLED', 'ACCEPTED to CANCELLED', 'CANCELLED to OPEN']

export function canChangeStatus(
  from: ApplicationStatus,
  to: ApplicationStatus,
  roles: { isEditor: boolean; isApplicant: boolean },
): boolean {
  const change: StatusChange = `${from} to ${to}`
  return (roles.isEditor && BY_EDITOR.includes(change)) || (roles.isApplicant && BY_APPLICANT.includes(change))
}

const countAccepted = (card: CardRecord) => applications.count({ posting: card._id, status: 'ACCEPTED' })

const countPositions = (card: CardRecord) => card.postingSettings?.totalPositionsCount || 1

const isFull = (card: CardRecord) => countAccepted(card) >= countPositions(card)

/** There can't be fewer positions than accepted applicants. */
export const ensureEnoughPositions = (before: CardRecord, changed: CardRecord) =>
  ensure(
    countPositions(changed) >= countPositions(before) || countAccepted(changed) <= countPositions(changed),
    'You have already accepted more people than that.',
  )

/** A posting closes when all positions are filled, and reopens when one becomes free. */
function statusOf(card: CardRecord) {
  const status = card.postingSettings?.status
  return status === 'OPEN' && isFull(card) ? 'CLOSED' : status
}

/** Editors see every application. Other viewers see their own application, and only the ids of the remaining ones. */
function applicationsFor(viewer: Viewer, card: CardRecord) {
  const list = applications.list({ posting: card._id }, { order: 'createdAt' })
  if (canEditCard(viewer, card)) return list
  return list.map((each) => (each.user === viewer?._id ? each : { _id: each._id }))
}

const OUTCOMES = { ACCEPTED: 'applicationAccepted', REJECTED: 'applicationRejected' } as const

export const postingResolvers: Resolvers = {
  Query: {
    getApplicationsFromPosting(_, { postingUrl }, { viewer }) {
      const card = findCard(postingUrl)
      return card && redactCard(viewer, card) === card ? applicationsFor(viewer, card) : []
    },
  },

  Mutation: {
    applyToPosting(_, { input: { url, data } }, { user }) {
      const card = getCard(user, url)
      ensure(card.type === 'posting', 'This is not a posting.')
      ensureCanRespond(user, card)
      ensure(!canEditCard(user, card), "You can't apply for your own posting.")
      // Only accepted applicants and admins can read what is posted below a posting, so a hero's guardian couldn't.
      const author = users.get(card.author)
      ensure(canSpeakTo(author, user), 'Please ask your guardian to do this.')
      ensure(!author || canSpeakTo(user, author), "Only this hero's family and connections can apply.")
      ensure(statusOf(card) === 'OPEN', 'This posting is closed.')
      ensure(!applicationOf(user, card), 'You have already applied.')
      notify('newApplication', editorsOf(card), { actor: user, card })
      const answers = data ? toStoredAnswers(data) : null
      return applications.insert({ posting: card._id, user: user._id, status: 'OPEN', createdAt: timestamp(), data: answers })
    },
    updateApplicationStatus(_, { appId, status }, { user }) {
      const application = applications.get(appId)
      const card = cards.get(application?.posting)
      ensure(application && card && status, 'This application no longer exists.')
      const roles = { isEditor: canEditCard(user, card), isApplicant: application.user === user._id }
      ensure(canChangeStatus(application.status, status, roles), "This application can't be changed like that.")
      ensure(status !== 'ACCEPTED' || !isFull(card), 'All positions are filled. Please add one, or free one up.')
      const wasOpen = statusOf(card) === 'OPEN'
      const changed = applications.update(appId, { status })
      if (status === 'ACCEPTED' || status === 'REJECTED')
        notify(OUTCOMES[status], [application.user], { actor: visibleActor(card, user), card })
      if (status === 'CANCELLED') notify('UPDATE', editorsOf(card), { actor: user, card, action: 'has cancelled their application for' })
      if (application.status === 'CANCELLED') notify('newApplication', editorsOf(card), { actor: user, card })
      if (wasOpen && statusOf(card) === 'CLOSED') {
        const waiting = applications.list({ posting: card._id, status: 'OPEN' })
        notify(
          'postingClosed',
          waiting.map((each) => each.user),
          { card },
        )
      }
      return changed
    },
  },

  ContentCard: {
    applicationItems: (card, _, { viewer }) => (card.type === 'posting' ? { applications: applicationsFor(viewer, card) } : null),
    loggedInUserApplyStatus: (card, _, { viewer }) => applicationOf(viewer, card)?.status,
    postingSettings: (card) => card.postingSettings && { ...card.postingSettings, card },
  },

  PostingSettings: {
    status: ({ card }: { card: CardRecord }) => statusOf(card),
    acceptedCount: ({ card }: { card: CardRecord }) => countAccepted(card),
    specification: ({ specificationUrl }: PostingSettingsInput, _, { viewer }) => redactCard(viewer, findCard(specificationUrl)),
    postingData: ({ postingData }: PostingSettingsInput) => postingData && toStoredAnswers(postingData),
    /** The same answers. What was stored here may be outdated, because only `postingData` changes with the posting. */
    requirementsData: ({ postingData }: PostingSettingsInput) => postingData && toStoredAnswers(postingData),
  },

  Application: {
    user: ({ user }: ApplicationRecord) => users.get(user),
    posting: ({ posting }: ApplicationRecord, _, { viewer }) => redactCard(viewer, cards.get(posting)),
  },

  MobilizationEffort: {
    card: ({ url }: { url: string }, _, { viewer }) => redactCard(viewer, findCard(url)),
    /** For a posting, the number of accepted applicants. */
    count: ({ url, type, count }: { url: string; type: string; count: number | null }) => {
      const posting = type === 'POSTING' ? findCard(url) : undefined
      return posting ? countAccepted(posting) : count
    },
  },
}
