import { HeartIcon } from '../../../dsc/icons'
import { CreateVolunteerPostingForm } from '../../posting/screens'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const volunteer: CardKind = {
  ...mediaPost,
  icon: HeartIcon,
  label: 'mobilize_volunteer_posting',
  createForm: { Form: CreateVolunteerPostingForm, isFullScreen: true },
}
