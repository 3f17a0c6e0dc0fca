import type { ComponentType } from 'react'
import { useGuardedClose, useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { getCardKind } from '../../card/cardKinds'
import './createForm.css'
import { FormDraft } from '../../editing/FormDraft'
import type { NewPostFormProps } from './newPostFormProps'

interface CreatePostFormProps extends NewPostFormProps {
  /** Identifies the draft in which the form's values are stored. */
  draftKey: string
}

/** Renders the form for new cards of a type; null if it has none. */
export function renderCreatePostForm(type: string, { draftKey, ...props }: CreatePostFormProps) {
  const { Form } = getCardKind({ type }).createForm ?? {}
  return Form ? (
    <FormDraft type={type} draftKey={draftKey}>
      <FormFrame Form={Form} {...props} />
    </FormDraft>
  ) : null
}

function FormFrame({ Form, close, isSending, ...props }: NewPostFormProps & { Form: ComponentType<NewPostFormProps> }) {
  const leave = useGuardedClose(close)
  const isUploading = useIsUploading()
  return (
    <div data-form className="create-form-host">
      <Form {...props} close={leave} isSending={isSending || isUploading} />
    </div>
  )
}
