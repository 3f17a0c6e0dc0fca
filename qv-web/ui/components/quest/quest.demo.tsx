import { SkillResource } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import type { DesignSection } from '../../dsc/design/DesignPage'
import { Specimen, Specimens } from '../../dsc/design/Specimen'
import { CreationProgressBar, PROGRESS_GREEN } from './CreationProgressBar'
import { CreationThumb } from './CreationThumb'
import { ResourceIcon } from './ResourceIcon'
import { defaultAnswer, type SurveyQuestion } from './survey/questions'
import { renderQuestionInput } from './survey/renderQuestionInput'

const QUESTIONS = [
  { type: 'Slider', subtype: 'Emotional', prompt: 'How do you feel?' },
  { type: 'Slider', subtype: 'Numeric', prompt: 'How windy is it?', range: [0, 12] },
  { type: 'MultipleChoice', prompt: 'Where does wind come from?', answers: ['Trees that wave', 'Warm air that rises'] },
  { type: 'Text', subtype: 'ThreeBoxAnswer', prompt: 'Three things that fly' },
  { type: 'ImageOrText', prompt: 'Show your kite, or tell us about it.' },
] as SurveyQuestion[]

function Question({ question }: { question: SurveyQuestion }) {
  const [answer, setAnswer] = useState(() => defaultAnswer(question))
  return renderQuestionInput(question, answer, setAnswer)
}

const QuestSection = () => (
  <>
    <Specimens title="What is earned and built">
      {Object.values(SkillResource).map((type, index) => (
        <Specimen key={type} name={type}>
          <ResourceIcon type={type} quantity={3} checked={index % 2 === 0} />
        </Specimen>
      ))}
      <Specimen name="CreationProgressBar">
        {[0, 2, 3].map((value) => (
          <CreationProgressBar key={value} value={value} levels={3} numberColor={PROGRESS_GREEN} />
        ))}
      </Specimen>
      <Specimen name="CreationThumb">
        <div style={{ width: 180 }}>
          <CreationThumb title="A kite" foreground="/images/scenes/kite-2.jpg" />
        </div>
      </Specimen>
    </Specimens>
    <Specimens title="Questions">
      {QUESTIONS.map((question) => (
        <Specimen wide key={question.prompt} name={[question.type, question.subtype].join(' ')}>
          <Question question={question} />
        </Specimen>
      ))}
    </Specimens>
  </>
)

export default { title: 'Quests', component: QuestSection } satisfies DesignSection
