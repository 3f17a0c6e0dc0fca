import { MediaPost } from '../bodies/MediaPost'
import type { CardKind } from '../cardKinds'
import { hasText } from '../cardText'

// What several kinds of cards have in common.

export const always = () => true

/** Something to look at below what was written about it. */
export const mediaPost = {
  body: MediaPost,
  reportsLoading: true,
  startsWithPicture: (card, { displaySocialHeader }) => !displaySocialHeader && !hasText(card),
} satisfies CardKind

export const picturePost = {
  ...mediaPost,
  startsWithPicture: (card) => !hasText(card),
} satisfies CardKind

/** Speaks for itself, not for its author. */
export const notice = { hidesAuthor: true }

export const campaign = { ...notice, hasNoEngagement: true, hasNoVotes: true }

/** Shows only what lies elsewhere, where readers find the menu of each card. */
export const arrangement = { ...notice, hasNoEngagement: true, hasNoFrame: true, isMenuForEditors: true }
