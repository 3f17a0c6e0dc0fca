import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { ArrowLeftIcon, CloseIcon } from '../../../dsc/icons'
import { useIsUploading } from '../../../dsc/overlay/useCloseGuard'
import { DscButton } from '../../../dsc/pager/DscButton'
import { HorizontalNavHeader } from '../../../dsc/pager/HorizontalNavHeader'
import { useCarousel } from '../useCarousel'
import { type AnswerPair, getAnswerDetails, getAnswerPairs, type SurveyAnswerDetail, type Timing } from './answerDetails'
import './QuestionPager.css'
import { answersForQuestions, type StoredAnswer, type SurveyQuestion, toSentAnswer } from './questions'
import { renderQuestionInput } from './renderQuestionInput'
import { type AnswersDraft, useAnswersUpdates } from './useAnswersDraft'

export interface QuestionsProps {
  questions?: readonly SurveyQuestion[] | null
  answers: readonly StoredAnswer[]
  /** Stores answers that weren't sent yet. */
  draft: AnswersDraft
  close(): void
  onSubmit(pairs: AnswerPair[], details: SurveyAnswerDetail[]): void
  /** The answers are being sent. */
  isSending?: boolean
  disabled?: boolean
}

interface QuestionPagerProps extends QuestionsProps {
  kind: string
  className?: string
  /** Label of the main button at the last question. */
  lastText: string
  /** Called by the back button of the first question. */
  leave?(): void
  /** A single question needs no dots. */
  hideSingleDot?: boolean
}

/** Shows one question at a time. */
export function QuestionPager({ questions, ...props }: QuestionPagerProps) {
  const list = questions ?? []
  // Other questions start with new state.
  return <Pager key={list.map(({ _id }) => _id).join()} questions={list} {...props} />
}

function Pager(props: QuestionPagerProps & { questions: readonly SurveyQuestion[] }) {
  const { questions, draft, close, onSubmit, isSending = false, disabled = false, kind, className = '', lastText, leave } = props
  const { t } = useTranslation('common', { keyPrefix: 'global.verbs' })
  // The user's changes are kept apart from the stored answers, because these may change too, for example on another device.
  const [changes, setChanges] = useState(draft.read)
  useAnswersUpdates(draft, (saved) => setChanges((previous) => ({ ...previous, ...saved })))
  const stored = answersForQuestions(questions, props.answers)
  const answers = disabled ? stored : stored.map((answer, index) => changes[questions[index]._id ?? ''] ?? answer)
  const isUploading = useIsUploading()
  const { strip, shown: page, scrollTo } = useCarousel<HTMLFormElement>()
  const isLast = page >= questions.length - 1
  const finishTiming = useTimings(questions.length, page)

  // Focuses the question that a button has opened, so that screen readers read it.
  const openedPage = useRef<number>(undefined)
  useEffect(() => {
    // After a long question, the beginning of the next one may be above the screen or behind the navigation bar.
    const { top } = strip.current!.getBoundingClientRect()
    if (top < Number.parseFloat(getComputedStyle(strip.current!).scrollMarginTop)) strip.current!.scrollIntoView()
    if (openedPage.current === page) strip.current?.querySelectorAll('fieldset')[page]?.focus({ preventScroll: true })
  }, [page, strip])

  function answer(index: number, value: unknown) {
    const change = { [questions[index]._id ?? '']: value }
    setChanges((previous) => ({ ...previous, ...change }))
    // Read the stored answers again: other questions may have been answered in another tab.
    draft.write({ ...draft.read(), ...change })
  }
  function goForward() {
    if (!isLast) return goTo(page + 1)
    const sent = answers.map(toSentAnswer)
    onSubmit(getAnswerPairs(questions, sent), getAnswerDetails(questions, sent, finishTiming()))
  }
  function goTo(next: number) {
    openedPage.current = next
    scrollTo(next)
  }

  return (
    <section className={`question-pager ${kind} ${className}`.trimEnd()}>
      <LoaderBar isLoading={isSending} />
      {!(props.hideSingleDot && questions.length < 2) && <HorizontalNavHeader currentPage={page} pages={questions.map(() => false)} />}
      <form ref={strip} className="carousel" onSubmit={(event) => event.preventDefault()}>
        {questions.map((question, index) => (
          <section key={question._id ?? index} inert={index !== page}>
            <fieldset tabIndex={-1} className="survey-card-question-component" aria-label={question.prompt ?? undefined}>
              {renderQuestionInput(question, answers[index], (value) => answer(index, value), disabled)}
            </fieldset>
          </section>
        ))}
      </form>
      <footer className={`question-pager-footer ${kind}-footer`}>
        <DscButton className="back-button" aria-label={t('back', 'Back')} onClick={() => (page > 0 ? goTo(page - 1) : leave?.())}>
          <ArrowLeftIcon strokeWidth={3} />
        </DscButton>
        {/* A picture that is still being uploaded has no URL to send. */}
        <DscButton type="medium" className="finish-button" disabled={isLast && (isUploading || isSending)} onClick={goForward}>
          {isLast ? lastText : t('next', 'Next')}
        </DscButton>
        <DscButton className="x-button" aria-label={t('close', 'Close')} onClick={close}>
          <CloseIcon strokeWidth={3} />
        </DscButton>
      </footer>
    </section>
  )
}

/** Records when each question was last shown, and until when. The returned function gives the timings up to now. */
function useTimings(length: number, page: number) {
  const timings = useRef<Timing[]>(Array.from({ length }, () => ({})))
  const startTiming = useEffectEvent(() => {
    timings.current[page] = { timeStarted: new Date() }
    return () => {
      timings.current[page] = { ...timings.current[page], timeFinished: new Date() }
    }
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each page
  useEffect(() => startTiming(), [page])
  return () => timings.current.with(page, { ...timings.current[page], timeFinished: new Date() })
}
