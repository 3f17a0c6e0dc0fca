import { UploadsProvider, useUploadsBelow } from '../../dsc/upload/uploadsBelow'
import { getCardKind } from '../card/cardKinds'
import type { CreateFormProps } from './createFormProps'

/** The form of its own that a kind of card has. */
export function CreateFormHost({ type, ...props }: CreateFormProps & { type: string }) {
  const Form = getCardKind({ type }).createForm?.Form
  const [isUploading, reportUpload] = useUploadsBelow()
  if (!Form) return null
  return (
    <UploadsProvider value={reportUpload}>
      <Form {...props} isSending={props.isSending || isUploading} />
    </UploadsProvider>
  )
}
