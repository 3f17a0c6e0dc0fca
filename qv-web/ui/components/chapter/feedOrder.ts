import { cacheListSorter } from 'qv-core/client/cacheListSorter'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { CARD_HEADER, CARD_LINK_TILE, CARD_POSTBOX, CARD_VOTE_GALLERY } from '../card/cardTypes'

/** Orders that the client can apply itself, so that a new post is immediately in the right position. */
const CLIENT_RESORT_KEYS: readonly FilterType[] = [FilterType.Live, FilterType.OldestFirst, FilterType.Az, FilterType.Ordered]

const LEADERBOARD_EXCLUDED_TYPES: readonly (string | null | undefined)[] = [CARD_POSTBOX, CARD_VOTE_GALLERY, CARD_LINK_TILE, CARD_HEADER]

export const orderFeed = <Card>(cards: readonly Card[], sortType: FilterType): readonly Card[] =>
  CLIENT_RESORT_KEYS.includes(sortType) ? cacheListSorter.sortContentCards(cards, sortType) : cards

/** The posts of a leaderboard with their ranks. Cards of excluded types aren't shown, but each of them still takes up a rank. */
export const rankPosts = <Card extends { type?: string | null }>(cards: readonly Card[]) =>
  cards.map((post, index) => ({ post, rank: index + 1 })).filter(({ post }) => !LEADERBOARD_EXCLUDED_TYPES.includes(post.type))
