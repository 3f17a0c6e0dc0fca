import { CardEngagementType, CardLabelType, ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { VOTE_TYPES, type VoteSettings, type VoteType } from '../voting/voteTypes'
import type { CardKind } from './cardKinds'
import { CARD_VOTE_GALLERY } from './cardTypes'
import type { ChapterSettings, ContentCard } from './contentCard'

/** What the place in which a card is shown says about it. */
export interface CardContext {
  /** The settings of the chapter in whose feed the card stands. */
  chapterSettings?: ChapterSettings | null
  voteSettings?: VoteSettings | null
  /** In place of the one that chapter and card want. */
  viewType?: ViewType
  /** The card shows its rank. */
  isLeaderboard?: boolean
  /** The card is voted up or down, or skipped. */
  isBallot?: boolean
  showReferenceHeader?: boolean
  hideTopRightDropdown?: boolean
  hideEngagement?: boolean
  /** The chapters that the card has of its own aren't shown. */
  hideResources?: boolean
}

interface Viewer {
  isLoggedIn: boolean
  /** He wants to see what others have flagged. */
  hasRevealed?: boolean
}

/** How a chapter shows its posts. */
export function getChapterView({ defaultViewType, viewTypes }: Pick<ChapterSettings, 'defaultViewType' | 'viewTypes'>): ViewType {
  const wanted = defaultViewType ?? ViewType.Fullview
  return (viewTypes?.length && !viewTypes.includes(wanted) && viewTypes[0]) || wanted
}

const getViewType = (card: ContentCard, { viewType, chapterSettings }: CardContext) =>
  viewType ?? card.library_settings?.defaultViewType ?? getChapterView(chapterSettings ?? {})

/** People vote where somebody has chosen how: for the place, or else for the chapter in which the card lies. */
function getActiveVote({ type, reference }: ContentCard, { voteSettings }: CardContext): VoteType {
  const settings = voteSettings ?? reference?.chapterSource?.vote_settings
  if (!settings || settings === 'none' || type === CARD_VOTE_GALLERY) return VOTE_TYPES.NO_VOTING
  const { RELEVANCE, QUALITY, SENTIMENT, NO_VOTING } = VOTE_TYPES
  return [RELEVANCE, QUALITY, SENTIMENT].find((kind) => settings[kind]?.active) ?? NO_VOTING
}

function getVoteType(card: ContentCard, context: CardContext, engagementTypes: readonly CardEngagementType[]): VoteType {
  const { label } = card
  const isLabelled = label?.text && context.chapterSettings?.allowLabels !== false
  const labelled = { [CardLabelType.Bubble]: VOTE_TYPES.LABEL, [CardLabelType.Plain]: VOTE_TYPES.TEXT }
  let voteType = (isLabelled && label.type && labelled[label.type]) || getActiveVote(card, context)
  if (context.isLeaderboard) voteType = VOTE_TYPES.LEADERBOARD
  if (context.isBallot) voteType = VOTE_TYPES.SENTIMENT
  // The heart is the same vote.
  return voteType === VOTE_TYPES.SENTIMENT && engagementTypes.includes(CardEngagementType.Heart) ? VOTE_TYPES.NO_VOTING : voteType
}

/** The buttons below the posts of a chapter. */
export const getChapterButtons = (settings: Pick<ChapterSettings, 'engagementTypes'> | null | undefined): readonly CardEngagementType[] =>
  settings?.engagementTypes ?? [CardEngagementType.Comment]

function getEngagementTypes({ library_settings }: ContentCard, { chapterSettings, isBallot }: CardContext): readonly CardEngagementType[] {
  const types = library_settings?.engagementTypes ?? getChapterButtons(chapterSettings)
  return isBallot ? types.filter((type) => type !== CardEngagementType.Heart) : types
}

/** Null is "as usual", which is yes; without any settings nobody wants the author shown. */
export function showsAuthor({ library_settings, reference }: ContentCard, { chapterSettings }: CardContext = {}) {
  const chapter = chapterSettings ?? reference?.chapterSource?.library_settings
  return [chapter, library_settings].every((settings) => settings?.displaySocialHeaders === null || settings?.displaySocialHeaders === true)
}

/** How a card is shown to somebody in a place. */
export function getCardPresentation(card: ContentCard, kind: CardKind, context: CardContext, { isLoggedIn, hasRevealed }: Viewer) {
  const isFlagged = card.defaultHidden === true && !hasRevealed
  const isInList = getViewType(card, context) === ViewType.Listview
  const engagementTypes = getEngagementTypes(card, context)
  const hasNoEngagement = kind.hasNoEngagement || (kind.isEngagementForEditors && !card.loggedInUserCanEdit)
  const displaySocialHeader = !isFlagged && !kind.hidesAuthor && showsAuthor(card, context)
  return {
    isFlagged,
    isInList,
    isRow: isInList && !isFlagged && !kind.isNeverListRow,
    voteType: kind.hasNoVotes || isInList ? VOTE_TYPES.NO_VOTING : getVoteType(card, context, engagementTypes),
    engagementTypes,
    hideEngagement: Boolean(context.hideEngagement) || isFlagged || isInList || Boolean(hasNoEngagement) || engagementTypes.length === 0,
    hideMenu:
      isFlagged || !isLoggedIn || Boolean(context.hideTopRightDropdown) || Boolean(kind.isMenuForEditors && !card.loggedInUserCanEdit),
    displaySocialHeader,
    /** Elsewhere it stands below the author's name. */
    showsAge: !displaySocialHeader || Boolean(kind.hasNoAuthorLine),
    hasResources:
      !isFlagged &&
      !isInList &&
      !context.hideResources &&
      Boolean(card.library_settings?.showCreateChildren) &&
      Boolean(kind.canHoldChapters),
    hasMenuOnPicture: !isInList && Boolean(kind.startsWithPicture?.(card, { displaySocialHeader })),
  }
}
export type CardPresentation = ReturnType<typeof getCardPresentation>
