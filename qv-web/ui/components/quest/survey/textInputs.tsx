import '../../../dsc/input/field.css'
import { GrowingTextArea } from '../../../dsc/input/GrowingTextArea'
import type { QuestionInputProps } from './QuestionFrame'
import { QuestionFrame } from './QuestionFrame'

export const SurveyQuestionShortAnswer = ({ state, setState, ...frame }: QuestionInputProps<string>) => (
  <QuestionFrame {...frame} kind="survey-question-short-answer">
    <input
      type="text"
      className="text-field"
      aria-label={frame.question.prompt ?? ''}
      value={state}
      onChange={({ target }) => setState(target.value)}
      disabled={frame.disabled}
    />
  </QuestionFrame>
)

export const SurveyQuestionLongAnswer = ({ state, setState, ...frame }: QuestionInputProps<string>) => (
  <QuestionFrame {...frame} kind="survey-question-long-answer">
    <GrowingTextArea
      className="text-field"
      rows={5}
      aria-label={frame.question.prompt ?? ''}
      value={state}
      onChange={({ target }) => setState(target.value)}
      disabled={frame.disabled}
    />
  </QuestionFrame>
)

export const SurveyQuestionThreeBox = ({ state, setState, ...frame }: QuestionInputProps<readonly string[]>) => (
  <QuestionFrame {...frame} kind="survey-question-three-box">
    {[0, 1, 2].map((box) => (
      <input
        key={box}
        type="text"
        className="text-field"
        aria-label={`${frame.question.prompt ?? ''} ${box + 1}`}
        value={state[box] ?? ''}
        onChange={({ target }) => setState([0, 1, 2].map((each) => (each === box ? target.value : (state[each] ?? ''))))}
        disabled={frame.disabled}
      />
    ))}
  </QuestionFrame>
)
