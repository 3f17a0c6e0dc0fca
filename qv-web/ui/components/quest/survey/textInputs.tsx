import { TextField } from '../../../dsc/input/TextField'
import type { QuestionInputProps } from './QuestionFrame'
import { QuestionFrame } from './QuestionFrame'

export const SurveyQuestionShortAnswer = ({ state, setState, ...frame }: QuestionInputProps<string>) => (
  <QuestionFrame {...frame} kind="survey-question-short-answer">
    <TextField aria-label={frame.question.prompt ?? ''} value={state} onChange={setState} disabled={frame.disabled} />
  </QuestionFrame>
)

export const SurveyQuestionLongAnswer = ({ state, setState, ...frame }: QuestionInputProps<string>) => (
  <QuestionFrame {...frame} kind="survey-question-long-answer">
    <TextField rows={5} aria-label={frame.question.prompt ?? ''} value={state} onChange={setState} disabled={frame.disabled} />
  </QuestionFrame>
)

export const SurveyQuestionThreeBox = ({ state, setState, ...frame }: QuestionInputProps<readonly string[]>) => (
  <QuestionFrame {...frame} kind="survey-question-three-box">
    {[0, 1, 2].map((box) => (
      <TextField
        key={box}
        aria-label={`${frame.question.prompt ?? ''} ${box + 1}`}
        value={state[box] ?? ''}
        onChange={(text) => setState([0, 1, 2].map((each) => (each === box ? text : (state[each] ?? ''))))}
        disabled={frame.disabled}
      />
    ))}
  </QuestionFrame>
)
