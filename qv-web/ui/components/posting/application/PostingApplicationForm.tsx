import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { LoadingIndicator } from '../../../dsc/feedback/LoadingIndicator'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { FormDraft, useDraftState } from '../../editing/FormDraft'
import type { SidebarFormOptions } from '../../form/screens'
import { useAction } from '../../generic/useAction'
import { useDrawer } from '../../sidebar/useDrawer'
import { CustomFieldRenderer } from './CustomFieldRenderer'
import { type FormAnswers, isComplete, toAnswerValues } from './formSteps'
import { useFormSpec } from './useFormSpec'

export const POSTING_FORMSPEC_URLS = { JOB: 'job-posting-formspec', VOLUNTEER: 'volunteer-posting-formspec' }

/** The application for a job or a volunteer position. The caller sends the answers. */
export default function PostingApplicationForm(props: { options: SidebarFormOptions }) {
  return (
    <FormDraft type="application" draftKey={props.options.posting?._id ?? ''}>
      <ApplicationForm {...props} />
    </FormDraft>
  )
}

function ApplicationForm({ options }: { options: SidebarFormOptions }) {
  const { postingType = 'JOB', formSpecUrl, posting, onSubmit } = options
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.posting.application' })
  const { steps, failure } = useFormSpec(formSpecUrl || POSTING_FORMSPEC_URLS[postingType], 'applicationForm')
  const [answers, setAnswers] = useDraftState<FormAnswers>('answers', {})
  const questions = steps?.flatMap(({ fields }) => fields) ?? []
  const { closeDrawer } = useDrawer()
  const isUploading = useIsUploading()
  const [apply, { isRunning }] = useAction(async () => {
    await onSubmit?.(toAnswerValues(questions, answers))
    closeDrawer()
  })

  return (
    <form
      className="posting-application"
      onSubmit={(event) => {
        event.preventDefault()
        apply()
      }}
    >
      <div>
        <h2>{posting?.title}</h2>
        {posting?.companyWebsite ? <SmartLink to={posting.companyWebsite}>{posting.company}</SmartLink> : posting?.company}
      </div>
      {failure || (!steps && <LoadingIndicator />)}
      {steps && (
        <>
          <CustomFieldRenderer
            stepFields={questions}
            state={answers}
            handleChange={(key, value) => setAnswers((previous) => ({ ...previous, [key]: value }))}
          />
          <Button type="submit" loading={isRunning || isUploading} disabled={!isComplete(questions, answers)}>
            {t('apply', 'Apply to this Posting')}
          </Button>
        </>
      )}
    </form>
  )
}
