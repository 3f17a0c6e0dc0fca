import { useAddOrUpdateQuestSurveyAnswersMutation } from 'qv-core/graphql/quest/generated/mutations'
import { QuestById } from 'qv-core/graphql/quest/generated/queries'
import { useTrackEvent } from 'qv-core/services/events'
import type { ContentCard } from '../../components/card/contentCard'
import { useChange } from '../../components/generic/useChange'
import type { Quest } from '../../components/quest/questState'
import { type AnswerPair, type SurveyAnswerDetail, toSubmitEvent } from '../../components/quest/survey/answerDetails'
import { SurveyCardQuestions } from '../../components/quest/survey/SurveyCardQuestions'
import { useDraft } from '../../components/quest/survey/useDraft'
import { useGoBack } from '../../components/quest/useGoBack'
import { useQuestProgress } from '../../components/quest/useQuestProgress'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { Picture } from '../../dsc/image/Picture'
import '../../components/quest/lessonPage.css'
import './SurveyCard.css'

interface SurveyCardProps {
  card: ContentCard
  quest?: Quest | null
}

export function SurveyCard({ card, quest }: SurveyCardProps) {
  const questId = quest?._id ?? ''
  const goBack = useGoBack()
  const draft = useDraft(`${card._id} ${questId}`)
  const { trackEvent } = useTrackEvent()
  const { completeNode } = useQuestProgress(questId)
  const [saveAnswers] = useAddOrUpdateQuestSurveyAnswersMutation({ refetchQueries: [QuestById] })
  const isComplete = Boolean(quest?.isComplete)

  async function send(questionAndAnswers: AnswerPair[], details: SurveyAnswerDetail[]) {
    if (questId && !isComplete) {
      await saveAnswers({ variables: { input: { questId, questionAndAnswers } } })
      for (const detail of details) trackEvent(toSubmitEvent(detail, 'Outcomes Assessment'))
      trackEvent({ type: 'Outcomes Assessment Completion' })
      await completeNode(card.url ?? '')
    }
    draft.clear()
    goBack()
  }
  const [submit] = useChange(send, { question: 'Are you sure you want to submit your answers?' })

  return (
    <main className="lesson-page survey-card">
      <SurveyCardHeader card={card} />
      <div className="circles" />
      <SurveyCardQuestions
        questions={card.surveyQuestions}
        answers={quest?.surveyAnswers ?? []}
        draft={draft}
        disabled={isComplete}
        close={goBack}
        onSubmit={submit}
      />
    </main>
  )
}

export const SurveyCardHeader = ({ card }: Pick<SurveyCardProps, 'card'>) => (
  <header className="lesson-header survey-card-header">
    <Picture url={card.media?.thumb || getDefaultCoverImage(card.title)} disableLink />
    <div className="info">
      <h1>{card.title}</h1>
    </div>
  </header>
)
