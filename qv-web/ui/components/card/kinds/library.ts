import { LibraryIcon } from '../../../dsc/icons'
import { LibraryDarkForm } from '../../shelf/screens'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const library: CardKind = { ...mediaPost, icon: LibraryIcon, editForm: LibraryDarkForm }
