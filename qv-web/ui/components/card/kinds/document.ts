import { DocumentMediaItem } from '../bodies/DocumentMediaItem'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const document: CardKind = {
  ...mediaPost,
  media: { Item: DocumentMediaItem, needsNoCaption: true },
  isAllowedByDefault: true,
  hasOptionalTitle: true,
  canHoldChapters: true,
}
