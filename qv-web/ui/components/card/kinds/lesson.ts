import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, withoutAuthor } from './sharedKinds'

const body = lazyScreen(() => import('../bodies/LearningItem'))

/** A card that links to a page for learning or answering questions. */
export const lesson: CardKind = {
  ...withoutAuthor,
  body,
  media: { Item: body, hasTitle: true },
  startsWithPicture: always,
  hasNoEngagement: true,
  hasNoVotes: true,
}
