import { BookIcon } from '../../../dsc/icons'
import { CreateResearchForm, ResearchPreview } from '../../composer/screens'
import { preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { mediaPost } from './sharedKinds'

export const research: CardKind = {
  ...mediaPost,
  icon: BookIcon,
  media: { Item: preloadedScreen(() => import('../bodies/ScholarCardBody')) },
  isAllowedByDefault: true,
  createForm: { Form: CreateResearchForm, Preview: ResearchPreview },
}
