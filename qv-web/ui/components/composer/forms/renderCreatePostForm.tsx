import type { ComponentType } from 'react'
import { useGuardedClose, useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { getCardKind } from '../../card/cardKinds'
import './createForm.css'
import type { NewPostFormProps } from './newPostFormProps'

/** Renders the form for new cards of a type; null if it has none. */
export function renderCreatePostForm(type: string, props: NewPostFormProps) {
  const { Form } = getCardKind({ type }).createForm ?? {}
  return Form ? <FormFrame Form={Form} {...props} /> : null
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
