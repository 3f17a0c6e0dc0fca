import type { FormEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { useDraftState } from '../../editing/FormDraft'
import './createForm.css'
import type { NewPostFormProps } from './newPostFormProps'

/** Creates a card that only has a title. */
export function CreateTitleForm({ heading, submit, isSending, ...props }: NewPostFormProps & { heading: string }) {
  const { t } = useTranslation()
  const [title, setTitle] = useDraftState('title', props.title ?? '')
  function create(event: FormEvent) {
    event.preventDefault()
    submit({ meta: [], title })
  }
  return (
    <form className="create-form" onSubmit={create}>
      <h3>{heading}</h3>
      <TextField name="title" maxLength={256} autoComplete="off" placeholder="Header text..." value={title} onChange={setTitle} />
      <Button type="submit" className="create-form-submit" loading={isSending}>
        {t('common:global.verbs.create', 'Create')}
      </Button>
    </form>
  )
}
