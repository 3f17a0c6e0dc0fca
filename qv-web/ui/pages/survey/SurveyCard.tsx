import { useAddOrUpdateQuestSurveyAnswersMutation } from 'qv-core/graphql/quest/generated/mutations'
import { QuestById } from 'qv-core/graphql/quest/generated/queries'
import { useTrackEvent } from 'qv-core/services/events'
import { useTranslation } from 'react-i18next'
import type { ContentCard } from '../../components/card/contentCard'
import { useAction } from '../../components/generic/useAction'
import type { Quest } from '../../components/quest/questState'
import { type AnswerPair, type SurveyAnswerDetail, toSubmitEvent } from '../../components/quest/survey/answerDetails'
import { SurveyCardQuestions } from '../../components/quest/survey/SurveyCardQuestions'
import { useAnswersDraft } from '../../components/quest/survey/useAnswersDraft'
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
  const { t } = useTranslation()
  const questId = quest?._id ?? ''
  const goBack = useGoBack()
  const draft = useAnswersDraft(`${card._id} ${questId}`)
  const { trackEvent } = useTrackEvent()
  const { completeNode } = useQuestProgress(questId)
  const [saveAnswers] = useAddOrUpdateQuestSurveyAnswersMutation({ refetchQueries: [QuestById] })
  const isComplete = Boolean(quest?.isComplete)
  const canSubmit = questId !== '' && !isComplete

  async function send(questionAndAnswers: AnswerPair[], details: SurveyAnswerDetail[]) {
    await saveAnswers({ variables: { input: { questId, questionAndAnswers } } })
    for (const detail of details) trackEvent(toSubmitEvent(detail, 'Outcomes Assessment'))
    trackEvent({ type: 'Outcomes Assessment Completion' })
    await completeNode(card.url ?? '')
    draft.clear()
    goBack()
  }
  const [submit, { isRunning }] = useAction(send, { confirm: 'Are you sure you want to submit your answers?' })

  return (
    <article className="lesson-page survey-card">
      <SurveyCardHeader card={card} />
      <div className="circles" />
      {!quest && (
        <p className="survey-card-note">
          {t('common:survey_for_yourself', 'This survey is just for you: nobody else can see your answers.')}
        </p>
      )}
      <SurveyCardQuestions
        questions={card.surveyQuestions}
        answers={quest?.surveyAnswers ?? []}
        draft={draft}
        disabled={isComplete}
        isSending={isRunning}
        close={goBack}
        canSubmit={canSubmit}
        onSubmit={canSubmit ? submit : goBack}
      />
    </article>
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
