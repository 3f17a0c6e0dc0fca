import { logger } from 'qv-core/services/logger'
import { useRef, useState } from 'react'
import type { Answers, PanelActionSpec, QuestionPanelSpec } from './formSchema'
import { choosePanelAction } from './panelAction'
import type { CheckedQuestion } from './useValidation'

const log = logger('useMainAction')

interface MainActionOptions {
  panel: QuestionPanelSpec
  /** The questions that the panel currently shows. */
  questions: CheckedQuestion[]
  getAnswers(): Answers
  /** Returns the ids of questions with invalid answers. */
  handleAnswerValidate(question: CheckedQuestion): Promise<string[]>
  submit(action: PanelActionSpec): Promise<void>
  switchPanel(panelId?: string): void
  updateChecklist?(checklistId: string, state: 'complete', value: true): void
}

/** Runs the action of a panel's main button, once at a time and only when all answers are valid. */
export function useMainAction({
  panel,
  questions,
  getAnswers,
  handleAnswerValidate,
  submit,
  switchPanel,
  updateChecklist,
}: MainActionOptions) {
  const isRunning = useRef(false)
  const [submitLoading, setSubmitLoading] = useState(false)

  async function run() {
    const answers = getAnswers()
    const [invalidId] = (await Promise.all(questions.map(handleAnswerValidate))).flat()
    if (invalidId) return document.getElementById(invalidId)?.focus()
    // The user kept typing during validation, so they haven't finished.
    if (getAnswers() !== answers) return

    const chosen = choosePanelAction(panel.action, answers)
    if (panel.checklistId) updateChecklist?.(panel.checklistId, 'complete', true)
    if (chosen.action?.startsWith('SUBMIT')) {
      setSubmitLoading(chosen.action === 'SUBMIT-GOTO')
      try {
        await submit(chosen)
      } catch (error) {
        return log.error('submit-goto err', error)
      } finally {
        setSubmitLoading(false)
      }
    }
    if (chosen.action?.endsWith('GOTO')) switchPanel(chosen.target)
  }

  return {
    submitLoading,
    async handleMainButtonClick() {
      if (isRunning.current) return
      isRunning.current = true
      await run().finally(() => {
        isRunning.current = false
      })
    },
  }
}
