import { compact } from 'qv-core/utilities/objects'
import { type ComponentType, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ProgressBar } from '../../dsc/feedback/ProgressBar'
import { ArrowLeftIcon } from '../../dsc/icons'
import { CustomStep } from '../account/customStep/CustomStep'
import { useChange } from '../generic/useChange'
import { GroupSummaryFigure } from '../group/GroupSummaryFigure'
import {
  type Answering,
  type Answers,
  getAnswers,
  getAskedFields,
  getPercentComplete,
  type Survey,
  toValue,
  type Value,
  withAnswers,
} from './surveys'

export interface OptimizerProps {
  /** What is stored already. */
  answers: Answers
  /** Stores the answers to one survey; when it rejects, they stay in the form. */
  save(answers: { parentUrl: string; manager: Survey['manager']; values: Value[] }): unknown
  answering: Answering
  /** Is there as long as something isn't saved. */
  Unsaved?: ComponentType<{ save(): Promise<unknown> }>
}

interface OptimizeFormProps extends OptimizerProps {
  survey: Survey
  /** Leads back to the other surveys. */
  close?(): void
}

/** The questions of one survey. */
export function OptimizeForm({ survey, answers, save, answering, Unsaved, close }: OptimizeFormProps) {
  const { t } = useTranslation()
  const [given, setGiven] = useState<readonly Value[]>([])
  const values = withAnswers(getAnswers(survey, answers), given)

  async function saveGiven() {
    if (given.length === 0) return
    const { parentUrl, manager } = survey
    await save({ parentUrl, manager, values })
    // What was answered meanwhile is still to be saved.
    setGiven((latest) => latest.filter((value) => !given.includes(value)))
  }
  const [submit, { isRunning, isDone }] = useChange(() => saveGiven().then(close))

  return (
    <form
      className="optimize-form"
      onSubmit={(event) => {
        event.preventDefault()
        submit()
      }}
    >
      {given.length > 0 && Unsaved && <Unsaved save={saveGiven} />}
      {close && (
        <Button variant="quiet" size="small" className="back-button" icon={<ArrowLeftIcon size={16} />} onClick={() => submit()}>
          {t('common:global.back', 'Back')}
        </Button>
      )}
      <GroupSummaryFigure title={survey.title} description={survey.description} thumbImage={survey.picture} />
      <ProgressBar completed={getPercentComplete(survey, values, answering)} label={survey.title ?? undefined} />
      <CustomStep
        state={Object.fromEntries(values.map(({ id, values: texts }) => [id, { value: compact(texts ?? []) }]))}
        signupChunk={getAskedFields(survey, answering)}
        showPersonalInformation={answering === 'person'}
        handleCustomChange={(id, value, type) => setGiven((latest) => withAnswers(latest, [toValue(id, value, type)]))}
      />
      <footer className="edit-footer">
        {isDone && given.length === 0 && <span role="status">{t('common:global.saved', 'Saved')}</span>}
        <Button type="submit" loading={isRunning} disabled={given.length === 0}>
          {t('common:global.verbs.save', 'Save')}
        </Button>
      </footer>
    </form>
  )
}
