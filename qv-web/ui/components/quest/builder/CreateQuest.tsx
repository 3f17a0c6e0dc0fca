import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import type { NewPostFormProps } from '../../composer/forms/newPostFormProps'
import { useDraftState } from '../../editing/FormDraft'
import { QUESTABLE_ROAD } from '../road/roadNodes'
import { QuestSettingsForm } from './QuestSettingsForm'
import { getQuestForm, toQuestInput } from './roadForm'

/** Creates the road of a quest and opens it, so that the author can add stops. */
export default function CreateQuest({ chapter, title, submit, isSending, close }: NewPostFormProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [state, setState] = useDraftState('road', () => getQuestForm({ title }))
  async function create() {
    const road = await submit({ subtype: QUESTABLE_ROAD, ...toQuestInput(state) })
    if (road?.url) navigate(`/r/${road.url}`)
  }
  return (
    <QuestSettingsForm
      title={t('common:create_quest', 'Create Quest')}
      buttonText={t('common:global.verbs.create', 'Create')}
      showPreview
      chapterTitle={chapter?.title}
      {...{ state, setState, isSending, close }}
      onSubmit={create}
    />
  )
}
