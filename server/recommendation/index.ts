import type { CustomSignupField, DomainInput, RecommendationType } from 'qv-core/graphql/generated/schemaTypes'
import { toSearchText } from 'qv-core/rules/searchText'
import type { Resolvers } from '../api/context'
import { ensure } from '../errors'
import { platformFields } from '../group/signupFields'
import { questionSetKey } from '../people/customFields'
import { canViewCard, groupAccess, groupsWithParentsOf, isHero, visibleGroup } from '../permissions'
import { cards, groups, type StoredAnswers, type UserRecord } from '../store/records'
import { type Candidate, type CandidateOptions, candidates } from './candidates'
import { type ComparedAnswer, compareAnswers, type FindQuestions, precision } from './match'

const DEFAULT_PAGE = 10
const MAX_PAGE = 50

const groupsIn = (domains: readonly (DomainInput | null | undefined)[] | null | undefined) =>
  (domains ?? []).flatMap((domain) => [domain?.id, ...(domain?.ids ?? [])]).filter((id) => typeof id === 'string')

/** The settings of the group or card that asked the questions. */
const askerSettings = ({ parent, parentGroup }: StoredAnswers) => groups.get(parentGroup)?.settings ?? cards.get(parent)?.library_settings

/** The questions to which a set of answers belongs. */
const questionsOf = (answerSet: StoredAnswers): readonly CustomSignupField[] =>
  answerSet.manager === 'platform' ? platformFields().signupFields : (askerSettings(answerSet)?.customSignupFields ?? [])

/**
 * Whether the user was really asked these questions. Otherwise anybody could submit answers for a closed group, to learn who gave the same
 * ones.
 */
function isAskedBy(user: UserRecord, { parent, parentGroup }: StoredAnswers): boolean {
  const group = groups.get(parentGroup)
  const card = cards.get(parent)
  if (!group) return !card || canViewCard(user, card)
  return groupAccess(user, group) === 'full' || groupsWithParentsOf(user).includes(group)
}

/** Groups and libraries decide whether answers to their questions may be used for matching. */
const isForMatching = (user: UserRecord) => (answerSet: StoredAnswers) =>
  answerSet.manager === 'platform' || (askerSettings(answerSet)?.recommendations === true && isAskedBy(user, answerSet))

/** The question with its wording, if the viewer may see it. Stored answers don't contain the wording. */
function questionOf(viewer: UserRecord, { question, answerSet }: ComparedAnswer): Omit<CustomSignupField, '__typename'> {
  const canSeeAsker = !answerSet.parentGroup || visibleGroup(viewer, answerSet.parentGroup) !== null
  return (canSeeAsker && questionsOf(answerSet).find(({ id }) => id === question.id)) || question
}

/** Caches the questions, because many candidates have answered the same ones. */
function cachedQuestions(): FindQuestions {
  const cache = new Map<string, readonly CustomSignupField[]>()
  return (answerSet) => {
    const key = questionSetKey(answerSet)
    const questions = cache.get(key) ?? questionsOf(answerSet)
    cache.set(key, questions)
    return questions
  }
}

type Ranked = Candidate & { precision: number; compared: ComparedAnswer[] }

const byRank = (one: Pick<Ranked, 'precision' | '_id'>, other: Pick<Ranked, 'precision' | '_id'>) =>
  other.precision - one.precision || (one._id < other._id ? -1 : 1)

/** All candidates that match the user, best first. */
function rankCandidates(options: CandidateOptions, allTypes: readonly RecommendationType[]): Ranked[] {
  // Heroes only get to know people and groups through their guardian.
  const types = isHero(options.user) ? allTypes.filter((type) => type === 'CONTENT_CARD') : allTypes
  const findQuestions = cachedQuestions()
  const { profile } = options.user
  const ownProfile = { ...profile, customFields: profile.customFields?.filter(isForMatching(options.user)) }
  return types
    .flatMap((type) => candidates[type](options))
    .map((candidate) => {
      const compared = compareAnswers(ownProfile, candidate.profile, findQuestions)
      return { ...candidate, compared, precision: precision(compared, candidate.inCommon) }
    })
    .filter((candidate) => candidate.precision > 0)
    .sort(byRank)
}

/** Converts a match to a recommendation. The more similar the answers to a question are, the lower its score. */
const recommendationFor =
  (viewer: UserRecord) =>
  ({ subject, precision, compared, reason }: Ranked) => {
    const scores = compared
      .filter(({ similarity, weight }) => similarity * weight > 0)
      .sort((one, other) => other.similarity - one.similarity)
      .map((answer) => ({ field: questionOf(viewer, answer), score: 1 / answer.similarity }))
    const last = scores.at(-1)?.score ?? 1
    return { ...subject, precision, featureScores: [...scores, ...(reason ? [{ field: { customText: reason }, score: last }] : [])] }
  }

export const recommendationResolvers: Resolvers = {
  Query: {
    recommendationsForUser(_, { input }, { user }) {
      ensure(!input.userId || input.userId === user._id, 'These recommendations belong to somebody else.')
      const types = input.types ?? ['USER']
      const options = { user, within: groupsIn(input.domains), cardTypes: input.filters?.cardTypes }
      const limit = Math.min(Math.max(input.limit ?? DEFAULT_PAGE, 1), MAX_PAGE)
      // The cursor is a position in the ranking, so no candidate is repeated when one before it disappears.
      const [precision = 1, _id = ''] = input.cursor?.split(' ') ?? []
      const remaining = rankCandidates(options, types).filter(
        (each) => !input.cursor || byRank({ precision: Number(precision), _id }, each) < 0,
      )
      const page = remaining.slice(0, limit)
      const last = page.at(-1)
      const hasMore = remaining.length > limit
      return {
        user,
        domains: input.domains,
        types,
        limit,
        recommendations: {
          hasMore,
          cursor: hasMore && last ? `${last.precision} ${last._id}` : null,
          recommendations: page.map(recommendationFor(user)),
        },
      }
    },

    domainRecommendationsForLoggedInUser(_, { domain, limit, userQuery, cardQuery }, { user }) {
      const options = { user, within: groupsIn([domain]) }
      const best = (type: RecommendationType, query: string | null | undefined, nameOf: (candidate: Ranked) => string | null | undefined) =>
        rankCandidates(options, [type])
          .filter((each) => toSearchText(nameOf(each)).includes(toSearchText(query)))
          .slice(0, Math.min(limit ?? DEFAULT_PAGE, MAX_PAGE))
          .map(recommendationFor(user))
      return {
        user,
        userRecommendations: best('USER', userQuery, ({ subject }) => ('user' in subject ? subject.user.profile.full_name : '')),
        cardRecommendations: best('CONTENT_CARD', cardQuery, ({ subject }) => ('card' in subject ? subject.card.title : '')),
      }
    },
  },
}
