import { NewTagField } from './NewTagField'
import { useNewTag } from './useNewTag'

/** Creates a tag, which can then be found by the search. */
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
