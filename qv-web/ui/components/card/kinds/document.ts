import { DocumentMediaItem } from '../bodies/DocumentMediaItem'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const document: CardKind = {
  ...mediaPost,
  media: { Item: DocumentMediaItem, namesItself: true },
  isUsual: true,
  isTitled: true,
  canHoldChapters: true,
}
