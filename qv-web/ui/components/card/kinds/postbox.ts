import { PencilIcon } from '../../../dsc/icons'
import { PostboxBody } from '../../feed/screens'
import { lazyScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { contentWrapper } from './sharedKinds'

export const postbox: CardKind = {
  ...contentWrapper,
  icon: PencilIcon,
  body: PostboxBody,
  isNeverListRow: true,
  isAllowedByDefault: true,
  createForm: { Form: lazyScreen(() => import('../edit/postbox/CreatePostboxForm')) },
  editForm: lazyScreen(() => import('../edit/postbox/PostboxUpdateForm')),
}
