import { HashIcon } from '../../../dsc/icons'
import { CreateMetaChannelForm, UpdateMetaChannelForm } from '../../composer/screens'
import { MetaChannelCardBody } from '../../group/screens'
import { ErrorPhotoItem } from '../bodies/ErrorPhotoItem'
import type { CardKind } from '../cardKinds'
import { contentWrapper } from './sharedKinds'

export const metaChannel: CardKind = {
  ...contentWrapper,
  icon: HashIcon,
  body: (props) => (props.card.aliases?.length ? <MetaChannelCardBody {...props} /> : <ErrorPhotoItem />),
  isNeverListRow: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateMetaChannelForm },
  editForm: UpdateMetaChannelForm,
}
