import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, notice } from './looks'

const body = lazyScreen(() => import('../bodies/LearningItem'))

/** Leads to a page on which somebody learns or answers. */
export const lesson: CardKind = {
  ...notice,
  body,
  media: { Item: body, hasTitle: true },
  startsWithPicture: always,
  hasNoEngagement: true,
  hasNoVotes: true,
}
