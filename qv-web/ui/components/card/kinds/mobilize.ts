import { BriefcaseIcon } from '../../../dsc/icons'
import { CreatePostingForm, MobilizationBody } from '../../posting/screens'
import type { CardKind } from '../cardKinds'
import { campaign } from './sharedKinds'

export const mobilize: CardKind = {
  ...campaign,
  icon: BriefcaseIcon,
  label: 'mobilize_job_posting',
  body: MobilizationBody,
  isAllowedByDefault: true,
  createForm: { Form: CreatePostingForm, isFullScreen: true },
}
