import { LibraryIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const shelf: CardKind = {
  ...mediaPost,
  icon: LibraryIcon,
  editForm: lazyScreen(() => import('../edit/library/ShelfDarkForm')),
}
