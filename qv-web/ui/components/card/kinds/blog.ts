import { NewsIcon } from '../../../dsc/icons'
import { CreateBlogForm } from '../../composer/screens'
import { memberScreen } from '../../generic/lazyScreen'
import type { CardKind } from '../cardKinds'
import { always } from './looks'

export const blog: CardKind = {
  icon: NewsIcon,
  body: memberScreen(() => import('../bodies/BlogItem')),
  startsWithPicture: always,
  isUsual: true,
  createForm: { Form: CreateBlogForm },
}
