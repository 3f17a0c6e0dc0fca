import { compact } from 'qv-core/utilities/objects'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ProgressBar } from '../../dsc/feedback/ProgressBar'
import { ArrowLeftIcon } from '../../dsc/icons'
import { CustomStep } from '../account/customStep/CustomStep'
import { useAction } from '../generic/useAction'
import { GroupSummaryFigure } from '../group/GroupSummaryFigure'
import {
  type Answers,
  getAnswers,
  getAskedFields,
  getPercentComplete,
  type Survey,
  type SurveyAnswers,
  type SurveySubject,
  toValue,
  type Value,
  withAnswers,
} from './surveys'

export interface OptimizerProps {
  /** The stored answers. */
  answers: Answers
  /** Stores the answers to one survey; `before` has the previous ones. If it rejects, the new answers stay in the form. */
  save(answers: SurveyAnswers, before: SurveyAnswers): unknown
  subject: SurveySubject
  /** Rendered while there are unsaved answers. */
  renderUnsaved?(save: () => Promise<unknown>): ReactNode
}

interface OptimizeFormProps extends OptimizerProps {
  survey: Survey
  /** Returns to the list of surveys. */
  close?(): void
}

/** The questions of one survey. */
export function OptimizeForm({ survey, answers, save, subject, renderUnsaved, close }: OptimizeFormProps) {
  const { t } = useTranslation()
  const [newAnswers, setNewAnswers] = useState<readonly Value[]>([])
  const stored = getAnswers(survey, answers)
  const values = withAnswers(stored, newAnswers)

  async function saveAnswers() {
    if (newAnswers.length === 0) return
    const { parentUrl, manager } = survey
    await save({ parentUrl, manager, values }, { parentUrl, manager, values: stored })
    // Answers that were given while saving are still unsaved.
    setNewAnswers((latest) => latest.filter((value) => !newAnswers.includes(value)))
  }
  const [submit, { isRunning, isDone }] = useAction(() => saveAnswers().then(close))

  return (
    // Not a <form>, because it can be inside a multi-step form, and forms can't be nested.
    <section className="optimize-form">
      {newAnswers.length > 0 && renderUnsaved?.(saveAnswers)}
      {close && (
        <Button variant="quiet" size="small" className="back-button" icon={<ArrowLeftIcon size={16} />} onClick={() => submit()}>
          {t('common:global.back', 'Back')}
        </Button>
      )}
      <GroupSummaryFigure title={survey.title} description={survey.description} thumbImage={survey.picture} />
      <ProgressBar completed={getPercentComplete(survey, values, subject)} label={survey.title ?? undefined} />
      <CustomStep
        state={Object.fromEntries(values.map(({ id, values: texts }) => [id, { value: compact(texts ?? []) }]))}
        signupChunk={getAskedFields(survey, subject)}
        showPersonalInformation={subject === 'person'}
        handleCustomChange={(id, value, type) => setNewAnswers((latest) => withAnswers(latest, [toValue(id, value, type)]))}
      />
      <footer className="edit-footer">
        {isDone && newAnswers.length === 0 && <span role="status">{t('common:global.saved', 'Saved')}</span>}
        <Button loading={isRunning} disabled={newAnswers.length === 0} onClick={() => submit()}>
          {t('common:global.verbs.save', 'Save')}
        </Button>
      </footer>
    </section>
  )
}
