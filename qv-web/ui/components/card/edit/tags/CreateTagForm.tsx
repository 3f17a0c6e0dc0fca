import { NewTagField } from './NewTagField'
import { useNewTag } from './useNewTag'

/** Makes a tag, which a search then finds. */
export function CreateTagForm() {
  const { status, clearStatus, ...field } = useNewTag({ failure: 'There was an error creating a new tag.' })
  return (
    <div>
      <NewTagField {...field} onBlur={clearStatus} />
      <p role="status" className="field-hint">
        {status}
      </p>
    </div>
  )
}
