import { CardVoteType } from 'qv-core/graphql/generated/schemaTypes'

/** How a card is voted on, or what is shown instead. */
export const VOTE_TYPES = {
  NO_VOTING: 'NO_VOTING',
  QUALITY: CardVoteType.Quality,
  RELEVANCE: CardVoteType.Relevance,
  SENTIMENT: CardVoteType.Sentiment,
  BALLOT_MEASURE: CardVoteType.BallotMeasure,
  LABEL: 'LABEL',
  TEXT: 'TEXT',
  LEADERBOARD: 'LEADERBOARD',
} as const
export type VoteType = (typeof VOTE_TYPES)[keyof typeof VOTE_TYPES]

type Settings = { [Kind in CardVoteType]?: { active?: boolean | null } | null }

/** How the cards of a chapter are voted on. */
export type VoteSettings = Settings | 'none'

const { SENTIMENT, QUALITY, RELEVANCE, BALLOT_MEASURE } = VOTE_TYPES

export const getActiveVoteTypes = (settings: Settings | null | undefined): CardVoteType[] =>
  [SENTIMENT, QUALITY, RELEVANCE, BALLOT_MEASURE].filter((type) => settings?.[type]?.active)
