import type { CardVoteInput } from 'qv-core/graphql/generated/schemaTypes'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { notify } from '../notification/notify'
import { canViewCard, ensureCanRespond, hasConfirmedContact } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { Collection, type Stored } from '../store/collection'
import { type CardRecord, cards, pairId, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { getCard } from './card'
import type { Condition } from './children'

/** A person's votes on a card. */
interface VoteRecord extends Stored {
  card: string
  user: string
  at: string
  /** True for up, false for down. */
  sentiment?: boolean | null
  /** One to five stars. */
  quality?: number | null
  relevance?: boolean | null
  hashtag?: string | null
}
export const votes = new Collection<VoteRecord>('votes', { card: 'card', user: 'user', at: 'at' })

export const notVotedBy = (user: string): Condition => ({ sql: '_id NOT IN (SELECT card FROM votes WHERE user = ?)', values: [user] })

/** The vote after another click. A second click on the same arrow removes it. */
function nextVote(previous: Partial<VoteRecord>, { type, positive, starCount, isRelevant, hashtag }: CardVoteInput): Partial<VoteRecord> {
  if (type === 'SENTIMENT') return { sentiment: positive === previous.sentiment ? null : positive }
  if (type === 'QUALITY') return { quality: starCount }
  return { relevance: isRelevant, hashtag }
}

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)

/** The rank is the sum of all kinds of votes, each worth at most one point. One star counts like a vote down, and five like a vote up. */
function scoresOf(list: Partial<VoteRecord>[]) {
  const valuesOf = <Name extends keyof VoteRecord>(name: Name) =>
    list.map((vote) => vote[name]).filter((value) => value !== null && value !== undefined)
  const sentiment = sum(valuesOf('sentiment').map((up) => (up ? 1 : -1)))
  const stars = valuesOf('quality')
  const relevance = new Map<string, number>()
  for (const vote of list)
    if (vote.relevance !== null && vote.relevance !== undefined)
      relevance.set(vote.hashtag ?? '', (relevance.get(vote.hashtag ?? '') ?? 0) + (vote.relevance ? 1 : -1))
  return {
    ratings_sentiment_score: sentiment,
    ratings_quality_score: stars.length > 0 ? Math.round((sum(stars) / stars.length) * 10) / 10 : 0,
    ratings_relevance_score: [...relevance].map(([hashtag, score]) => ({ hashtag, score })),
    ratings_rank: sentiment + sum(stars.map((count) => (count - 3) / 2)) + sum([...relevance.values()]),
  }
}

/** Votes of suspended accounts don't count, because nobody could take them back. */
const updateScores = (card: string) =>
  cards.update(card, scoresOf(votes.select('WHERE card = ? AND user NOT IN (SELECT _id FROM users WHERE isShut = 1)', [card])))

const recount = defineJob('votes', (_: object, card) => cards.get(card) && updateScores(card))

/** To be called when an account was deactivated or reactivated. */
export const updateScoresFor = (user: string) =>
  recount(
    {},
    votes.list({ user }).map(({ card }) => card),
  )

/** Whether members decide by votes in the card's chapter: the chapter is set up for votes, or a vote gallery shows it. */
function isDecidedByVotes(card: CardRecord): boolean {
  const chapter = cards.get(card.parent)
  if (!chapter) return false
  const { url, _id, vote_settings: settings } = chapter
  return (
    [settings?.QUALITY, settings?.RELEVANCE, settings?.SENTIMENT].some((vote) => vote?.active) ||
    cards.list({ type: 'votegallery' }).some(({ aliases }) => aliases?.some((alias) => [url, _id].includes(alias.url ?? '')))
  )
}

/** Heroes have no contact details of their own, so it is enough if their guardian has confirmed an email address or phone number. */
const hasConfirmedOwner = (user: UserRecord) => [user, users.get(user.guardian)].some((each) => each && hasConfirmedContact(each))

export const voteResolvers: Resolvers = {
  Mutation: {
    addCardVote(_, { input }, { user }) {
      const card = getCard(user, input.cardId)
      ensureCanRespond(user, card)
      const { type, positive, starCount, isRelevant } = input
      const isValid =
        (type === 'SENTIMENT' && typeof positive === 'boolean') ||
        (type === 'QUALITY' && starCount && starCount >= 1 && starCount <= 5) ||
        (type === 'RELEVANCE' && typeof isRelevant === 'boolean')
      ensure(isValid, 'This vote does not count here.')
      // Otherwise one person could vote with any number of new accounts.
      ensure(hasConfirmedOwner(user) || !isDecidedByVotes(card), 'Please confirm your email address first.')

      const _id = pairId(card._id, user._id)
      const previous = votes.get(_id)
      const { sentiment, quality, relevance, hashtag } = { ...previous, ...nextVote(previous ?? {}, input) }
      votes.removeWhere({ card: card._id, user: user._id })
      if ([sentiment, quality, relevance].some((value) => value !== null && value !== undefined))
        votes.insert({ _id, card: card._id, user: user._id, at: timestamp(), sentiment, quality, relevance, hashtag })
      const author = users.get(card.author)
      if (!previous && author && canViewCard(author, card)) notify('voteAdded', [author._id], { actor: user, card })
      return updateScores(card._id)
    },
  },
  ContentCard: {
    loggedInUserVotes: ({ _id }, _, { viewer }) => (viewer && votes.get(pairId(_id, viewer._id))) ?? {},
    ratings_rank: ({ ratings_rank }: CardRecord) => ratings_rank ?? 0,
    ratings_sentiment_score: ({ ratings_sentiment_score }: CardRecord) => ratings_sentiment_score ?? 0,
  },
}
