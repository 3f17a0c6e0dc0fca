import { useIsUploading, useLeave } from '../../../dsc/overlay/useClosing'
import { getCardKind } from '../../card/cardKinds'
import './createForm.css'
import { KeptForm } from '../../editing/KeptForm'
import type { NewPostFormProps } from './newPostFormProps'

interface CreateFormHostProps extends NewPostFormProps {
  type: string
  /** Where the card goes; what is filled in is kept there. */
  place: string
}

/** The form of its own that a kind of card has. */
export function CreateFormHost({ type, place, ...props }: CreateFormHostProps) {
  const Form = getCardKind({ type }).createForm?.Form
  const leave = useLeave(props.close)
  const isUploading = useIsUploading()
  if (!Form) return null
  return (
    <KeptForm type={type} place={place}>
      <div data-form className="create-form-host">
        <Form {...props} close={leave} isSending={props.isSending || isUploading} />
      </div>
    </KeptForm>
  )
}
