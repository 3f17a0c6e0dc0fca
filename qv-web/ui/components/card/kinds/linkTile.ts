import { ListIcon } from '../../../dsc/icons'
import { lazyScreen, memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, notice } from './looks'

export const linkTile: CardKind = {
  ...notice,
  icon: ListIcon,
  body: memberScreen(() => import('../bodies/TileItem')),
  startsWithPicture: always,
  hasNoEngagement: true,
  isNeverRow: true,
  isUsual: true,
  createForm: {
    Form: lazyScreen(() => import('../edit/tiles/CreateLinkTileForm')),
    Preview: lazyScreen(() => import('../edit/tiles/TilePostPreview')),
  },
  editForm: lazyScreen(() => import('../edit/tiles/LinkTileUpdateForm')),
}
