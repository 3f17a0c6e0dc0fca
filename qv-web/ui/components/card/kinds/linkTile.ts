import { ListIcon } from '../../../dsc/icons'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always, notice } from './looks'

export const linkTile: CardKind = {
  ...notice,
  icon: ListIcon,
  body: lazyScreen(() => import('../bodies/TileItem')),
  startsWithPicture: always,
  hasNoEngagement: true,
  isNeverRow: true,
  isUsual: true,
  editForm: 'Edit link tiles',
}
