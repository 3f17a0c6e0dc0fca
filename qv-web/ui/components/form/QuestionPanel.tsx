import { useContext, useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { ProgressBar } from '../../dsc/feedback/ProgressBar'
import { ArrowLeftIcon } from '../../dsc/icons'
import { SidebarActionsContext } from '../../dsc/sidebar/SidebarProvider'
import { useFormContext } from './FormContext'
import type { QuestionPanelSpec, QuestionSetSpec } from './formSchema'
import { QuestionSet } from './QuestionSet'

interface QuestionPanelProps extends Omit<QuestionPanelSpec, 'questionSets'> {
  questionSets: QuestionSetSpec[]
  isReady: boolean
  submitLoading: boolean
  hasPrevious: boolean
  onMainButtonClick(): void
  onPanelBack(): void
}

export function QuestionPanel(props: QuestionPanelProps) {
  const { panelId, panelHeader, panelText, panelStepCount, questionSets, isReady, submitLoading, hasPrevious } = props
  const { button = {}, backButton = { text: 'Back' }, onMainButtonClick, onPanelBack } = props
  const { t } = useTranslation()
  const { classes } = useFormContext()
  const { setHeaderTitle } = useContext(SidebarActionsContext)
  const box = useRef<HTMLDivElement>(null)
  const shownPanel = useRef(panelId)

  useEffect(() => {
    if (panelHeader) setHeaderTitle(panelHeader)
  }, [panelHeader, setHeaderTitle])

  // Move the focus to the top of the new panel, for users of a keyboard or screen reader.
  useEffect(() => {
    if (shownPanel.current !== panelId) box.current?.focus()
    shownPanel.current = panelId
  }, [panelId])

  return (
    <div ref={box} tabIndex={-1} role="group" aria-label={panelHeader} className={`form-panel ${classes.questionPanel ?? ''}`}>
      {panelText !== undefined && (
        <div className={classes.questionPanelHeaderContainer}>
          <p className={`form-panel-text ${classes.questionPanelText ?? ''}`}>{panelText}</p>
          {!!panelStepCount && (
            <ProgressBar
              completed={panelStepCount * 100}
              label={t('common:imports.qvWeb.ui.components.form.QuestionPanel.progress', 'Progress')}
            />
          )}
        </div>
      )}
      <div key={panelId} className={`form-question-sets ${classes.questionSets ?? ''}`}>
        {questionSets.map((set) => (
          <QuestionSet key={set.questionSetId} {...set} />
        ))}
      </div>
      <div className={`form-button-bar ${classes.buttonBar ?? ''}`}>
        {hasPrevious && !backButton.disabled ? (
          <Button
            variant="quiet"
            icon={<ArrowLeftIcon />}
            aria-label={backButton.text ? undefined : t('common:global.verbs.back', 'Back')}
            className={classes.backButton}
            disabled={submitLoading}
            onClick={onPanelBack}
          >
            {backButton.text}
          </Button>
        ) : (
          <span />
        )}
        {!button.disabled && (
          <Button className={isReady ? classes.controlButton : classes.disabledButton} disabled={!isReady} onClick={onMainButtonClick}>
            {submitLoading ? 'Loading...' : (button.text ?? 'Submit')}
          </Button>
        )}
      </div>
    </div>
  )
}
