import { use } from 'react'
import { ClosingContext, useIsUploading } from '../../../dsc/overlay/useClosing'
import { getCardKind } from '../../card/cardKinds'
import './createForm.css'
import { KeptForm } from './KeptForm'
import type { NewPostFormProps } from './newPostFormProps'

/** The form of its own that a kind of card has. */
export function CreateFormHost({ type, ...props }: NewPostFormProps & { type: string }) {
  const Form = getCardKind({ type }).createForm?.Form
  const { leave } = use(ClosingContext)
  const isUploading = useIsUploading()
  if (!Form) return null
  return (
    <KeptForm type={type} chapter={props.chapter} groupId={props.groupId}>
      <div data-form className="create-form-host">
        <Form {...props} close={leave ?? props.close} isSending={props.isSending || isUploading} />
      </div>
    </KeptForm>
  )
}
