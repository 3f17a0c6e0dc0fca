import { ChatIcon } from '../../../dsc/icons'
import { MediaCardSource } from '../bodies/MediaCardSource'
import type { CardKind } from '../cardKinds'

export const text: CardKind = {
  icon: ChatIcon,
  body: MediaCardSource,
  reportsLoading: true,
  isUsual: true,
  isTitled: true,
  canHoldChapters: true,
}
