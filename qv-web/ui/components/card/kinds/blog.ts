import { NewsIcon } from '../../../dsc/icons'
import { CreateBlogForm } from '../../composer/screens'
import { preloadedScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always } from './sharedKinds'

export const blog: CardKind = {
  icon: NewsIcon,
  body: preloadedScreen(() => import('../bodies/BlogItem')),
  startsWithPicture: always,
  isAllowedByDefault: true,
  createForm: { Form: CreateBlogForm },
}
