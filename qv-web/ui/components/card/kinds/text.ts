import { ChatIcon } from '../../../dsc/icons'
import { MediaCardSource } from '../bodies/MediaCardSource'
import type { CardKind } from '../cardKinds'

export const text: CardKind = {
  icon: ChatIcon,
  body: MediaCardSource,
  reportsLoading: true,
  isAllowedByDefault: true,
  hasOptionalTitle: true,
  canHoldChapters: true,
}
