import { CardEngagementType, CardLabelType, ViewType } from 'qv-core/graphql/generated/schemaTypes'
import { VOTE_TYPES, type VoteSettings, type VoteType } from '../voting/voteTypes'
import type { CardKind } from './cardKinds'
import { CARD_VOTE_GALLERY } from './cardTypes'
import type { ChapterSettings, ContentCard } from './contentCard'

/** The settings of the page or list that shows the card. */
export interface CardContext {
  /** The settings of the chapter whose feed contains the card. */
  chapterSettings?: ChapterSettings | null
  voteSettings?: VoteSettings | null
  /** Overrides the view type of the chapter and the card. */
  viewType?: ViewType
  /** Shows the card's rank. */
  isLeaderboard?: boolean
  /** The viewer votes the card up or down, or skips it. */
  isBallot?: boolean
  showReferenceHeader?: boolean
  hideTopRightDropdown?: boolean
  hideEngagement?: boolean
  /** Hides the card's own chapters. */
  hideResources?: boolean
}

interface Viewer {
  isLoggedIn: boolean
  /** The viewer has chosen to see a reported card. */
  hasRevealed?: boolean
}

/** The view type in which a chapter shows its posts. */
export function getChapterView({ defaultViewType, viewTypes }: Pick<ChapterSettings, 'defaultViewType' | 'viewTypes'>): ViewType {
  const preferred = defaultViewType ?? ViewType.Fullview
  return (viewTypes?.length && !viewTypes.includes(preferred) && viewTypes[0]) || preferred
}

const getViewType = (card: ContentCard, { viewType, chapterSettings }: CardContext) =>
  viewType ?? card.library_settings?.defaultViewType ?? getChapterView(chapterSettings ?? {})

/** The enabled type of vote. Vote settings of the context replace those of the card's chapter. */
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
  // The heart button already casts the sentiment vote, so there are no separate voting buttons.
  return voteType === VOTE_TYPES.SENTIMENT && engagementTypes.includes(CardEngagementType.Heart) ? VOTE_TYPES.NO_VOTING : voteType
}

/** The buttons below a chapter's posts, unless a post has its own settings. */
export const getChapterButtons = (settings: Pick<ChapterSettings, 'engagementTypes'> | null | undefined): readonly CardEngagementType[] =>
  settings?.engagementTypes ?? [CardEngagementType.Comment]

function getEngagementTypes({ library_settings }: ContentCard, { chapterSettings, isBallot }: CardContext): readonly CardEngagementType[] {
  const types = library_settings?.engagementTypes ?? getChapterButtons(chapterSettings)
  return isBallot ? types.filter((type) => type !== CardEngagementType.Heart) : types
}

/** The author is shown if the settings of both the chapter and the card allow it. Null allows it, missing settings don't. */
export function showsAuthor({ library_settings, reference }: ContentCard, { chapterSettings }: CardContext = {}) {
  const chapter = chapterSettings ?? reference?.chapterSource?.library_settings
  return [chapter, library_settings].every((settings) => settings?.displaySocialHeaders === null || settings?.displaySocialHeaders === true)
}

/** How a card is displayed, which depends on its type, its context and the viewer. */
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
    /** False if the author line already contains the card's age. */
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
