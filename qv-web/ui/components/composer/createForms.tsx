import type { ComponentType } from 'react'
import { useTranslation } from 'react-i18next'
import { CARD_BLOG, CARD_META_CHANNEL, CARD_VOTE_GALLERY } from '../card/cardTypes'
import { lazyScreen } from '../generic/lazyScreen'
import { NotBuiltYet } from '../generic/NotBuiltYet'
import { getTypeLabel } from './postTypes'

/** What takes more than a text and an attachment has a form of its own, which hands over what it has filled in. */
const CREATE_FORMS: Record<string, ComponentType> = {
  [CARD_BLOG]: lazyScreen(() => import('./CreateBlogForm')),
  [CARD_META_CHANNEL]: lazyScreen(() => import('./CreateMetaChannelForm')),
  [CARD_VOTE_GALLERY]: lazyScreen(() => import('../voting/CreateVoteGalleryForm')),
}

export function CreateForm({ type }: { type: string }) {
  const { t } = useTranslation()
  const Form = CREATE_FORMS[type]
  return Form ? <Form /> : <NotBuiltYet title={getTypeLabel(type, t)} />
}
