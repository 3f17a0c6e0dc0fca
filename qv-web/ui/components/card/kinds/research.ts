import { BookIcon } from '../../../dsc/icons'
import { CreateResearchForm, ResearchPreview } from '../../composer/screens'
import { memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './looks'

export const research: CardKind = {
  ...mediaPost,
  icon: BookIcon,
  media: { Item: memberScreen(() => import('../bodies/ScholarCardBody')) },
  isUsual: true,
  createForm: { Form: CreateResearchForm, Preview: ResearchPreview },
}
