import { BookIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const book: CardKind = {
  ...mediaPost,
  icon: BookIcon,
  editForm: lazyScreen(() => import('../edit/library/BookDarkForm')),
}
