import { SurveyResults } from './SurveyResults'

const SAMPLE = [
  { type: 'shortanswer', prompt: 'What is your group called?', values: ['The Early Risers'] },
  { type: 'paragraph', prompt: 'What brings you together?', values: ['We meet before sunrise and look after the garden.'] },
  { type: 'dropdown', prompt: 'Who else is there?', values: ['Hamsters', 'Cats', 'Bunnies'] },
]

/** Sample answers, to preview the card. */
export default function SurveyResultsPreview() {
  return <SurveyResults sections={SAMPLE} />
}
