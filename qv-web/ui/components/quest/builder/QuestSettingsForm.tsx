import { createSetter } from 'qv-core/utilities/stateSetters'
import type { Dispatch, SetStateAction } from 'react'
import { useTranslation } from 'react-i18next'
import { getDefaultCoverImage, getDefaultThumbImage } from '../../../dsc/image/defaultImages'
import { useModal } from '../../../dsc/overlay/useModal'
import { CARD_CHANNEL, CARD_CHAPTER } from '../../card/cardTypes'
import { CardPicker } from './CardPicker'
import { SwitchRow } from './fields'
import { PagedForm } from './PagedForm'
import { PictureInput } from './PictureInput'
import { PostDestination } from './PostDestination'
import type { QuestFormState } from './roadForm'
import { BuilderMainPanel } from './roadPages'
import { toFormPages, useRoadPages } from './useRoadPages'

interface QuestSettingsFormProps {
  title: string
  buttonText: string
  state: QuestFormState
  setState: Dispatch<SetStateAction<QuestFormState>>
  onSubmit(): void
  isSending?: boolean
  /** By default, closes the surrounding dialog. */
  close?(): void
  /** Where a new quest is posted. */
  chapterTitle?: string | null
  alwaysShowButton?: boolean
  showPreview?: boolean
}

/** The form of a quest: the look of its road, and its creations. */
export function QuestSettingsForm(props: QuestSettingsFormProps) {
  const { title: heading, buttonText, state, setState, onSubmit, isSending, close, chapterTitle } = props
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const { look, preview, setMain } = useRoadPages(heading, state, setState)
  const setCreations = createSetter(setState, 'plain', 'plain')('creations')
  const set = createSetter(setCreations, 'plain', 'plain')
  const { main, creations } = state

  const mainPage = {
    name: 'main',
    content: (
      <>
        <BuilderMainPanel heading={heading} state={main} setState={setMain} />
        <CardPicker
          label={t('common:creations_channel', 'Creations Channel')}
          prompt={t('common:select_channel', 'Select Channel')}
          searchTitle={t('common:select_a_channel', 'Select a Channel')}
          types={CHANNELS}
          card={creations.channel}
          onSelect={({ url, title }) => set('channel', { url, title })}
          hint={t(
            'common:creations_are_asked',
            'Everything in it has to be built before the last stops open, including what you add later.',
          )}
        />
      </>
    ),
  }
  const creationNodes = {
    name: 'creationNodes',
    content: (
      <>
        <h2>{t('common:creation_nodes_settings', 'Creation Nodes Settings')}</h2>
        <SwitchRow label={t('common:custom_icon', 'Custom Icon')} value={creations.useCustomIcon} onChange={set('useCustomIcon')} />
        {creations.useCustomIcon && (
          <PictureInput
            isRound
            value={creations.icon.image}
            onChange={(image) => set('icon', { image })}
            fallback={getDefaultThumbImage(main.title)}
          />
        )}
        <SwitchRow
          label={t('common:custom_background_image', 'Custom Background Image')}
          value={creations.useCustomBackgroundImage}
          onChange={set('useCustomBackgroundImage')}
        />
        {creations.useCustomBackgroundImage && (
          <PictureInput
            value={creations.backgroundImage.image}
            onChange={(image) => set('backgroundImage', { image })}
            fallback={getDefaultCoverImage(main.title)}
          />
        )}
        <SwitchRow
          label={t('common:show_meta_info', 'Show Meta Info')}
          value={creations.showMetaInformation}
          onChange={set('showMetaInformation')}
        />
      </>
    ),
  }

  return (
    <PagedForm
      pages={toFormPages([mainPage, ...look, creationNodes, ...(props.showPreview ? [preview] : [])], props.alwaysShowButton ?? false)}
      buttonText={buttonText}
      isReady={Boolean(main.title.trim())}
      isSending={isSending}
      submit={onSubmit}
      close={close ?? closeModal}
      note={isSending ? t('common:creating_quest', 'Creating Quest') : chapterTitle && <PostDestination title={chapterTitle} />}
    />
  )
}

const CHANNELS = [CARD_CHAPTER, CARD_CHANNEL]
