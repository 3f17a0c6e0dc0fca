import { useGetGroupCustomFieldsQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { useFetchCard } from '../card/useFetchCard'
import type { OptimizerProps } from './OptimizeForm'
import { getGroupSurveys, getPlatformSurvey } from './surveys'
import { UserOptimizers } from './UserOptimizers'

interface CardSurveysProps extends Pick<OptimizerProps, 'answers' | 'save' | 'renderUnsaved'> {
  /** The group that contains the card. */
  groupId?: string
  /** The group's answers apply where the card has none. */
  inheritSurveyAnswers?: boolean | null
}

/** Surveys about a card, which help to show it to the right people. */
export function CardSurveys({ groupId, inheritSurveyAnswers, answers, ...form }: CardSurveysProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.optimizer.cardSurveys' })
  const platform = useFetchCard('root')
  const { data, error, refetch } = useGetGroupCustomFieldsQuery({ variables: { _id: groupId ?? '' }, skip: !groupId })
  const group = data?.groupById
  if (error && !data) return <LoadFailure error={error} retry={refetch} />
  if (platform.loading || (groupId && !data)) return <LoadingIndicator />

  const inherited = inheritSurveyAnswers ? (group?.profile?.customFields ?? []) : []
  return (
    <section className="optimizer-panel">
      <header>
        <h2>{t('optimize_card', 'Optimize Card')}</h2>
        {inheritSurveyAnswers && <b>{t('inheriting', 'This card is inheriting survey answers. ')}</b>}
        <p className="optimizer-explanation">
          {t(
            'explanation',
            'Answering the surveys below will set the answers to a survey for this specific card only. This will affect how this card is matched to users in discovery.',
          )}
        </p>
      </header>
      <UserOptimizers
        platform={getPlatformSurvey(platform.data?.cardByUrl)}
        groups={getGroupSurveys(group?.allSignupFields?.map(({ parentGroup }) => parentGroup))}
        answers={[...(answers ?? []), ...inherited]}
        subject="card"
        {...form}
      />
    </section>
  )
}
