import { useTranslation } from 'react-i18next'
import { FormDraft, useDraftState } from '../../components/editing/FormDraft'
import { toRainbowRoadInput } from '../../components/navigation/rainbowRoadInput'
import { getRoadUpdate } from '../../components/quest/builder/roadForm'
import { QUESTABLE_ROAD, type Road } from '../../components/quest/road/roadNodes'
import { useRoadUpdate } from '../../components/quest/road/useRoadUpdate'
import { QuestSettingsEditor, RainbowRoadBuilder } from '../../components/quest/screens'
import { RainbowRoadLoading } from './RainbowRoadLoading'
import { useRainbowRoad } from './useRainbowRoad'

/** The look of a road, for its editors. */
export function RainbowRoadSettingsModal({ url }: { url: string }) {
  const road = useRainbowRoad(url)
  if (!road) return <RainbowRoadLoading />
  return (
    <FormDraft type="settings" draftKey={road.data._id}>
      {road.data.subtype === QUESTABLE_ROAD ? <QuestSettingsEditor card={road.data} /> : <RoadSettingsEditor road={road.data} />}
    </FormDraft>
  )
}

function RoadSettingsEditor({ road }: { road: Road }) {
  const { t: translate } = useTranslation()
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const [opened] = useDraftState('road', road)
  const update = useRoadUpdate()
  return (
    <RainbowRoadBuilder
      rr={opened}
      title={t('edit_rainbow_road', 'Edit the rainbow road')}
      buttonText={translate('common:global.verbs.save', 'Save')}
      alwaysShowButton
      showPreview={false}
      onSubmit={(form) => update(t('updating_rainbow_road', 'Updating the rainbow road'), getRoadUpdate(opened, toRainbowRoadInput(form)))}
    />
  )
}
