import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const chapter: CardKind = {
  ...mediaPost,
  isNeverListRow: true,
  editForm: lazyScreen(() => import('../edit/library/ChapterDarkForm')),
}
