import { ListIcon } from '../../../dsc/icons'
import { lazyScreen, preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, withoutAuthor } from './sharedKinds'

export const linkTile: CardKind = {
  ...withoutAuthor,
  icon: ListIcon,
  body: preloadedScreen(() => import('../bodies/TileItem')),
  startsWithPicture: always,
  hasNoEngagement: true,
  isNeverListRow: true,
  isAllowedByDefault: true,
  createForm: {
    Form: lazyScreen(() => import('../edit/tiles/CreateLinkTileForm')),
    Preview: lazyScreen(() => import('../edit/tiles/TilePostPreview')),
  },
  editForm: lazyScreen(() => import('../edit/tiles/LinkTileUpdateForm')),
}
