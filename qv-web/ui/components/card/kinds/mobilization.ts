import { BriefcaseIcon } from '../../../dsc/icons'
import { CreatePostingForm, MobilizationBody } from '../../posting/screens'
import type { CardKind } from '../cardKinds'
import { campaign } from './sharedKinds'

export const mobilization: CardKind = {
  ...campaign,
  icon: BriefcaseIcon,
  body: MobilizationBody,
  createForm: { Form: CreatePostingForm, isFullScreen: true },
}
