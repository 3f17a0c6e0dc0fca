import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const chapter: CardKind = {
  ...mediaPost,
  isNeverRow: true,
  editForm: lazyScreen(() => import('../edit/library/ChapterDarkForm')),
}
