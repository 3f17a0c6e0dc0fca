import { useTranslation } from 'react-i18next'
import { UploadsProvider, useUploadsBelow } from '../../dsc/upload/uploadsBelow'
import { getCardKind } from '../card/cardKinds'
import { NotBuiltYet } from '../generic/NotBuiltYet'
import type { CreateFormProps } from './createFormProps'
import { getTypeLabel } from './postTypes'

/** The form of its own that a kind of card has. */
export function CreateFormHost({ type, ...props }: CreateFormProps & { type: string }) {
  const { t } = useTranslation()
  const Form = getCardKind({ type }).createForm?.Form
  const [isUploading, reportUpload] = useUploadsBelow()
  if (!Form) return <NotBuiltYet title={getTypeLabel(type, t)} />
  return (
    <UploadsProvider value={reportUpload}>
      <Form {...props} isSending={props.isSending || isUploading} />
    </UploadsProvider>
  )
}
