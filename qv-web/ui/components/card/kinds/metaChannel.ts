import { HashIcon } from '../../../dsc/icons'
import { CreateMetaChannelForm, UpdateMetaChannelForm } from '../../composer/screens'
import { MetaChannelCardBody } from '../../group/screens'
import type { CardKind } from '../cardKinds'
import { arrangement } from './looks'

export const metaChannel: CardKind = {
  ...arrangement,
  icon: HashIcon,
  body: MetaChannelCardBody,
  isUsual: true,
  createForm: { Form: CreateMetaChannelForm },
  editForm: UpdateMetaChannelForm,
}
