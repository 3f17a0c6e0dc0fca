import { type FormEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import '../../../dsc/input/field.css'
import './createForm.css'
import type { NewPostFormProps } from './newPostFormProps'

/** Makes a card that has nothing but a title. */
export function CreateTitleForm({ heading, submit, isSending, ...props }: NewPostFormProps & { heading: string }) {
  const { t } = useTranslation()
  const [title, setTitle] = useState(props.title ?? '')
  function create(event: FormEvent) {
    event.preventDefault()
    submit({ meta: [], title })
  }
  const placeholder = 'Header text...'
  return (
    <form className="create-form" onSubmit={create}>
      <h3>{heading}</h3>
      <input
        className="text-field"
        name="title"
        maxLength={256}
        autoComplete="off"
        placeholder={placeholder}
        aria-label={placeholder}
        value={title}
        onChange={({ target }) => setTitle(target.value)}
      />
      <Button type="submit" className="create-form-submit" loading={isSending}>
        {t('common:global.verbs.create', 'Create')}
      </Button>
    </form>
  )
}
