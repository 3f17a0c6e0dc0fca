import { useUpdateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useLoadingModal } from '../../components/generic/useLoadingModal'
import { type RainbowRoadForm, toRainbowRoadInput } from '../../components/navigation/rainbowRoadInput'
import { QUESTABLE_ROAD } from '../../components/quest/road/roadNodes'
import { QuestSettingsEditor, RainbowRoadBuilder } from '../../components/quest/screens'
import { RainbowRoadLoading } from './RainbowRoadLoading'
import { useRainbowRoad } from './useRainbowRoad'

/** How a road looks, for whoever may edit it. */
export function RainbowRoadSettingsModal({ url }: { url: string }) {
  const { t: translate } = useTranslation()
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const showWhile = useLoadingModal()
  const [updateRoad] = useUpdateRainbowRoadMutation()
  const road = useRainbowRoad(url)
  if (!road) return <RainbowRoadLoading />

  const { data } = road
  if (data.subtype === QUESTABLE_ROAD) return <QuestSettingsEditor card={data} />

  const save = (form: RainbowRoadForm) =>
    showWhile({
      message: t('updating_rainbow_road', 'Updating the rainbow road'),
      failure: t('not_changed', 'The road could not be changed. Please try again.'),
      options: { widen: true, addShadow: true },
      run: () => updateRoad({ variables: { input: { cardID: data._id, ...toRainbowRoadInput(form) } } }),
    })
  return (
    <RainbowRoadBuilder
      rr={data}
      title={t('edit_rainbow_road', 'Edit the rainbow road')}
      buttonText={translate('common:global.verbs.save', 'Save')}
      alwaysShowButton
      showPreview={false}
      onSubmit={save}
    />
  )
}
