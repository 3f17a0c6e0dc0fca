import { LibraryIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const shelf: CardKind = {
  ...mediaPost,
  icon: LibraryIcon,
  editForm: lazyScreen(() => import('../edit/library/ShelfDarkForm')),
}
