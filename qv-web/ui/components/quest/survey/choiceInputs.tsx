import { CheckmarkIcon } from '../../../dsc/icons'
import { Slider } from '../../../dsc/input/Slider'
import { MoodFace } from './MoodFace'
import { QuestionFrame, type QuestionInputProps } from './QuestionFrame'
import { EMOTION_CLASSES, getChoices, getSliderRange } from './questions'

export const SurveyQuestionEmotionalSlider = ({ state, setState, ...frame }: QuestionInputProps<number>) => (
  <QuestionFrame {...frame} kind="survey-question-emotional-slider">
    <div className={`mood ${EMOTION_CLASSES[state] ?? ''}`}>
      <MoodFace value={state} />
      <Slider
        label={frame.question.prompt ?? undefined}
        className={`slider ${EMOTION_CLASSES[state] ?? ''}`}
        {...{ min: 1, max: 5, step: 1, value: state, onChange: setState, disabled: frame.disabled }}
        quantize
        hideInlineDisplay
        hideTooltip
      />
    </div>
  </QuestionFrame>
)

export const SurveyQuestionNumericSlider = ({ state, setState, ...frame }: QuestionInputProps<number>) => (
  <QuestionFrame {...frame} kind="survey-question-numeric-slider">
    <Slider
      label={frame.question.prompt ?? undefined}
      className="slider"
      {...getSliderRange(frame.question)}
      {...{ step: 1, value: state, onChange: setState, disabled: frame.disabled }}
      displayValue={String(state)}
      quantize
      hideTooltip
    />
  </QuestionFrame>
)

export function SurveyQuestionMultipleChoice({ state, setState, ...frame }: QuestionInputProps<string>) {
  const choices = getChoices(frame.question)
  if (choices.length === 0) return null
  return (
    <QuestionFrame {...frame} kind="survey-question-multiple-choice">
      <ol>
        {choices.map((answer) => {
          const isChosen = answer === state
          return (
            <li key={answer}>
              <button type="button" aria-pressed={isChosen} disabled={frame.disabled} onClick={() => setState(isChosen ? '' : answer)}>
                <span className={`quest-check ${isChosen ? 'checked' : 'unchecked'}`}>
                  <CheckmarkIcon strokeWidth={3} />
                </span>
                {answer}
              </button>
            </li>
          )
        })}
      </ol>
    </QuestionFrame>
  )
}
