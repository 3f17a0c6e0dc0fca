import { useCreateTagMutation } from 'qv-core/graphql/tag/generated/mutations'
import { type FormEvent, useState } from 'react'

interface NewTagOptions {
  failure: string
  onCreated?(): void
}

/** The state of a new tag's field. The name stays in the field until the server has saved it. */
export function useNewTag({ failure, onCreated }: NewTagOptions) {
  const [label, setLabel] = useState('')
  const [status, setStatus] = useState('')
  const [createTag, { loading: isCreating }] = useCreateTagMutation()

  async function create(event: FormEvent) {
    event.preventDefault()
    if (!label.trim()) return setStatus('Tag name cannot be blank')
    try {
      await createTag({ variables: { input: { label } } })
    } catch {
      return setStatus(failure)
    }
    setLabel('')
    setStatus('Successfully created new tag!')
    onCreated?.()
  }

  function changeLabel(text: string) {
    setLabel(text)
    setStatus('')
  }
  return { label, changeLabel, status, clearStatus: () => setStatus(''), create, isCreating }
}
