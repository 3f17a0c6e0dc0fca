import { PencilIcon } from '../../../dsc/icons'
import { PostboxBody } from '../../feed/screens'
import type { CardKind } from '../cardKinds'
import { arrangement } from './looks'

export const postbox: CardKind = {
  ...arrangement,
  icon: PencilIcon,
  body: PostboxBody,
  isNeverRow: true,
  isUsual: true,
  editForm: 'Update Postbox',
}
