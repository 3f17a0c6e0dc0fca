import type { RainbowRoadFragment } from 'qv-core/graphql/card/generated/fragments'
import { useTranslation } from 'react-i18next'
import { useDraftState } from '../../editing/FormDraft'
import { useRoadUpdate } from '../road/useRoadUpdate'
import { QuestSettingsForm } from './QuestSettingsForm'
import { getQuestForm, getRoadUpdate, toQuestInput } from './roadForm'

/** Edits the road of an existing quest. */
export default function QuestSettingsEditor({ card }: { card: RainbowRoadFragment }) {
  const { t } = useTranslation()
  const [opened] = useDraftState('road', card)
  const [state, setState] = useDraftState('form', () => getQuestForm(opened))
  const update = useRoadUpdate()
  return (
    <QuestSettingsForm
      title={t('common:edit_quest', 'Edit Quest')}
      buttonText={t('common:global.verbs.save', 'Save')}
      alwaysShowButton
      {...{ state, setState }}
      onSubmit={() => update(t('common:updating_quest', 'Updating Quest'), getRoadUpdate(opened, toQuestInput(state)))}
    />
  )
}
