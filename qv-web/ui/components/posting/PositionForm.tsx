import type { CustomFieldValueInput, PostingType } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { StepProgress } from '../../dsc/feedback/StepProgress'
import { CENTERED } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useDraftState } from '../editing/FormDraft'
import { CustomFieldRenderer } from './application/CustomFieldRenderer'
import { type FormAnswers, isComplete } from './application/formSteps'
import { POSTING_FORMSPEC_URLS } from './application/PostingApplicationForm'
import { useFormSpec } from './application/useFormSpec'
import { PostingAbout } from './PostingAbout'
import { PostingDetails } from './PostingDetails'
import { toPostingValues } from './posting'
import './posting.css'

interface PositionFormProps {
  postingType: PostingType
  /** The card that describes the form, if the posting has its own. */
  formSpecUrl?: string | null
  mode?: 'create' | 'edit'
  /** The stored answers of the posting. */
  questionState?: FormAnswers
  isSending: boolean
  onSubmit(values: CustomFieldValueInput[], before: CustomFieldValueInput[]): void
}

/** Asks for the details of a posting in several steps. */
export function PositionForm({ postingType, formSpecUrl, mode = 'create', questionState = {}, isSending, onSubmit }: PositionFormProps) {
  const { steps, failure } = useFormSpec(formSpecUrl || POSTING_FORMSPEC_URLS[postingType], 'postingForm')
  const { newModal } = useModal(CENTERED)
  const [answers, setAnswers, before] = useDraftState('answers', questionState)
  const [number, setNumber] = useState(1)
  if (failure) return failure
  if (!steps) return <LoadingIndicator />

  const { name, fields } = steps[number - 1]
  const isLast = number === steps.length
  const values = toPostingValues(steps, answers)
  const preview = () =>
    newModal(
      <article className="posting-preview">
        <h2>{postingType === 'JOB' ? 'Job Posting Preview' : 'Volunteer Posting Preview'}</h2>
        <PostingAbout values={values} />
        <PostingDetails values={values} />
      </article>,
    )
  return (
    <form
      className="position-form"
      onSubmit={(event) => {
        event.preventDefault()
        if (isLast) onSubmit(values, toPostingValues(steps, before))
        else setNumber(number + 1)
      }}
    >
      <StepProgress step={number} count={steps.length} text={`Step ${number} of ${steps.length}`} />
      <div>
        <h3>{name}</h3>
        <p>Fields marked * are required</p>
      </div>
      <CustomFieldRenderer
        key={number}
        stepFields={fields}
        state={answers}
        handleChange={(key, value) => setAnswers((previous) => ({ ...previous, [key]: value }))}
      />
      <footer>
        {number > 1 && (
          <Button variant="quiet" onClick={() => setNumber(number - 1)}>
            Previous
          </Button>
        )}
        {isLast && (
          <Button variant="secondary" onClick={preview}>
            Preview
          </Button>
        )}
        <Button type="submit" loading={isSending} disabled={!isComplete(fields, answers)}>
          {isLast ? (mode === 'create' ? 'Create' : 'Update') : 'Next Step'}
        </Button>
      </footer>
    </form>
  )
}
