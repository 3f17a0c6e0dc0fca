import { ImageIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'

export const story: CardKind = {
  icon: ImageIcon,
  body: lazyScreen(() => import('../bodies/StoryCard')),
  hasNoAuthorLine: true,
}
