// A library is a card whose `editForm` lies in `library`. What it has for its people, a pinned channel and links, they ask
// for with `GetOwnLibrary`; the site whose library it is shows its logos (`useSitePictures`).

import { lazyScreen } from '../generic/lazyScreen'

export const MoveItemForm = lazyScreen(() => import('./MoveItemForm'))

/** Makes a library, or changes the one that it is given. */
export const LibraryForm = lazyScreen(() => import('./library/LibraryForm'))
export const LibraryDarkForm = lazyScreen(() => import('./library/LibraryDarkForm'))

export const LibraryInfoForm = lazyScreen(() => import('./library/LibraryInfoForm'))
