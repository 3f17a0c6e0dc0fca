import { useCreateRainbowRoadMutation } from 'qv-core/graphql/card/generated/mutations'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { FormDraft } from '../../editing/FormDraft'
import { useLoadingModal } from '../../generic/useLoadingModal'
import { RainbowRoadBuilder } from '../../quest/screens'
import { useNavigationState } from '../NavigationState'
import { type RainbowRoadForm, toRainbowRoadInput } from '../rainbowRoadInput'
import { useQuickLinks } from './useQuickLinks'

/** Creates a road and adds it to the user's quick links. */
export function CreateRainbowRoadPanel() {
  const { t: translate } = useTranslation()
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.pages.rainbowRoad' })
  const navigate = useNavigate()
  const { closeSlideMenu } = useNavigationState()
  const { addResult } = useQuickLinks()
  const [createRainbowRoad] = useCreateRainbowRoadMutation()
  const showWhile = useLoadingModal()

  const create = (form: RainbowRoadForm) =>
    showWhile({
      message: t('creating_rainbow_road', 'Creating the rainbow road'),
      failure: t('not_created', 'The rainbow road could not be created. Please try again.'),
      options: { widen: true, addShadow: true },
      async run() {
        const { data } = await createRainbowRoad({ variables: { input: toRainbowRoadInput(form) } })
        const road = data?.createRainbowRoad
        if (!road?.url) throw new Error('The new rainbow road has no URL')
        addResult(road)
        navigate(`/r/${road.url}`)
        closeSlideMenu()
      },
    })

  return (
    <FormDraft type="road" draftKey="own roads">
      <RainbowRoadBuilder
        title={t('create_rainbow_road', 'Create a rainbow road')}
        buttonText={translate('common:global.verbs.create', 'Create')}
        showPreview
        onSubmit={create}
      />
    </FormDraft>
  )
}
