import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { ProgressBar } from '../../dsc/feedback/ProgressBar'
import { GroupSummaryFigure } from '../group/GroupSummaryFigure'
import { OptimizeForm, type OptimizerProps } from './OptimizeForm'
import { getAnswers, getPercentComplete, type Survey } from './surveys'
import './UserOptimizers.css'

interface UserOptimizersProps extends OptimizerProps {
  platform?: Survey
  groups: readonly Survey[]
}

/** The list of surveys, or the open one. */
export function UserOptimizers({ platform, groups, ...form }: UserOptimizersProps) {
  const { t } = useTranslation()
  const [openUrl, setOpenUrl] = useState<string>()
  const surveys = platform ? [platform, ...groups] : groups
  if (surveys.length === 0) {
    return <EmptyState declaration={t('common:no_surveys', 'There are no optimization surveys available at the moment.')} />
  }
  // A single survey is opened without showing the list, except for cards.
  const singleSurvey = surveys.length === 1 && form.subject !== 'card' ? surveys[0] : undefined
  const openSurvey = singleSurvey ?? surveys.find(({ parentUrl }) => parentUrl === openUrl)

  if (openSurvey) {
    return (
      <OptimizeForm
        {...form}
        key={openSurvey.parentUrl}
        survey={openSurvey}
        close={singleSurvey ? undefined : () => setOpenUrl(undefined)}
      />
    )
  }
  const lists = [
    { title: t('common:platform_survey', 'Platform Survey'), surveys: platform ? [platform] : [] },
    { title: t('common:group_surveys', 'Groups Surveys'), surveys: groups },
  ]
  return lists
    .filter((list) => list.surveys.length > 0)
    .map((list) => (
      <section key={list.title} className="user-optimizers">
        <h3>{list.title}</h3>
        <ul>
          {list.surveys.map((survey) => (
            <li key={survey.parentUrl}>
              <button type="button" onClick={() => setOpenUrl(survey.parentUrl)}>
                <GroupSummaryFigure title={survey.title} description={survey.description} thumbImage={survey.picture} />
                <ProgressBar
                  completed={getPercentComplete(survey, getAnswers(survey, form.answers), form.subject)}
                  label={survey.title ?? undefined}
                />
              </button>
            </li>
          ))}
        </ul>
      </section>
    ))
}
