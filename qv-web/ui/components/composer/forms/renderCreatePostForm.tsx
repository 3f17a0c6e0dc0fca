import type { ComponentType } from 'react'
import { useIsUploading, useLeave } from '../../../dsc/overlay/useClosing'
import { getCardKind } from '../../card/cardKinds'
import './createForm.css'
import { KeptForm } from '../../editing/KeptForm'
import type { NewPostFormProps } from './newPostFormProps'

interface CreatePostFormProps extends NewPostFormProps {
  /** Where the card goes; what is filled in is kept there. */
  place: string
}

/** The form of its own that a kind of card has, or nothing. */
export function renderCreatePostForm(type: string, { place, ...props }: CreatePostFormProps) {
  const { Form } = getCardKind({ type }).createForm ?? {}
  return Form ? (
    <KeptForm type={type} place={place}>
      <FormFrame Form={Form} {...props} />
    </KeptForm>
  ) : null
}

function FormFrame({ Form, close, isSending, ...props }: NewPostFormProps & { Form: ComponentType<NewPostFormProps> }) {
  const leave = useLeave(close)
  const isUploading = useIsUploading()
  return (
    <div data-form className="create-form-host">
      <Form {...props} close={leave} isSending={isSending || isUploading} />
    </div>
  )
}
