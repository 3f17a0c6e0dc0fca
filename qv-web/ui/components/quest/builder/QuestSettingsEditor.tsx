import type { RainbowRoadFragment } from 'qv-core/graphql/card/generated/fragments'
import { useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useLoadingModal } from '../../generic/useLoadingModal'
import { QuestSettingsForm } from './QuestSettingsForm'
import { getQuestForm, toQuestInput } from './roadForm'

/** Changes the road of a quest on which people may be walking. */
export default function QuestSettingsEditor({ card }: { card: RainbowRoadFragment }) {
  const { t } = useTranslation()
  const [state, setState] = useState(() => getQuestForm(card))
  const showWhile = useLoadingModal()
  const [updateRoad] = useUpdateRainbowRoadMutation({ refetchQueries: ['RainbowRoadByUrl'], awaitRefetchQueries: true })
  const save = () =>
    showWhile({
      message: t('common:updating_quest', 'Updating Quest'),
      failure: t('common:quest_not_updated', 'The quest could not be changed. Please try again.'),
      options: { widen: true, addShadow: true },
      run: () => updateRoad({ variables: { input: { cardID: card._id, ...toQuestInput(state) } } }),
    })
  return (
    <QuestSettingsForm
      title={t('common:edit_quest', 'Edit Quest')}
      buttonText={t('common:global.verbs.save', 'Save')}
      alwaysShowButton
      {...{ state, setState }}
      onSubmit={save}
    />
  )
}
