import { useTranslation } from 'react-i18next'
import { getCardKind } from '../card/cardKinds'
import { NotBuiltYet } from '../generic/NotBuiltYet'
import type { CreateFormProps } from './createFormProps'
import { getTypeLabel } from './postTypes'

/** The form of its own that a kind of card has. */
export function CreateFormHost({ type, ...props }: CreateFormProps & { type: string }) {
  const { t } = useTranslation()
  const Form = getCardKind({ type }).createForm?.Form
  return Form ? <Form {...props} /> : <NotBuiltYet title={getTypeLabel(type, t)} />
}
