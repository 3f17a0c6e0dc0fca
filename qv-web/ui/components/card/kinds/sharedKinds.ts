import { MediaPost } from '../bodies/MediaPost'
import type { CardKind } from '../cardKinds'
import { hasText } from '../cardText'

// Properties shared by several types of cards.

export const always = () => true

/** A text followed by media. */
export const mediaPost = {
  body: MediaPost,
  reportsLoading: true,
  startsWithPicture: (card, { displaySocialHeader }) => !displaySocialHeader && !hasText(card),
} satisfies CardKind

export const picturePost = {
  ...mediaPost,
  startsWithPicture: (card) => !hasText(card),
} satisfies CardKind

export const withoutAuthor = { hidesAuthor: true }

export const campaign = { ...withoutAuthor, hasNoEngagement: true, hasNoVotes: true }

/** For cards that display content from elsewhere. Readers use the menu of that content; only editors get one for the card itself. */
export const contentWrapper = { ...withoutAuthor, hasNoEngagement: true, hasNoFrame: true, isMenuForEditors: true }
