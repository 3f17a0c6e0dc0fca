// A library is a card whose `editForm` is in `library`. Its members load their pinned channel and links with `GetOwnLibrary`; the library's
// own site shows its logos (`useSitePictures`).

import { lazyScreen } from '../generic/lazyScreen'

export const MoveItemForm = lazyScreen(() => import('./MoveItemForm'))

/** Creates a library, or edits the given one. */
export const LibraryForm = lazyScreen(() => import('./library/LibraryForm'))
export const LibraryDarkForm = lazyScreen(() => import('./library/LibraryDarkForm'))

export const LibraryInfoForm = lazyScreen(() => import('./library/LibraryInfoForm'))
