import { changesSince } from 'qv-core/rules/merge/mergeRecords'
import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import type { CardEditState } from '../card/edit/cardEditState'
import { POST_SETTINGS } from '../card/edit/post/postSettings'
import { EditFields } from '../editing/EditFields'
import { CardValuesProvider, getCardValues } from '../editing/useCardValues'
import { buildCardInput, type PostSettings } from './cardInput'
import { OPTIMIZE_PANEL, useNewPost } from './useNewPost'

/**
 * Other settings don't apply here: anonymity is chosen beside the author's name, and the position in the order is only for
 * existing posts.
 */
const OFFERED_SETTINGS = [
  ...['showTitle', 'displayInNewsfeed', 'showCreateChildren', 'engagementTypes', 'defaultViewType'],
  ...['isTemplate', 'canMembersSuggestEdits'],
]
const FIELDS = OFFERED_SETTINGS.flatMap((name) => POST_SETTINGS.filter(({ permissions }) => permissions?.includes(name)))

/** The settings of a new post, the same as when editing it later. */
export default function NewPostSettingsPanel() {
  const { t } = useTranslation()
  const { state, change, chapter, changeSettings } = useNewPost()
  const { type, displayInNewsfeed } = buildCardInput(state)
  const { library_settings, showTitle, reference } = chapter ?? {}
  const shown = {
    canMembersSuggestEdits: reference?.groupSource?.settings?.canMembersSuggestEdits,
    ...state.settings,
    displayInNewsfeed: displayInNewsfeed ?? library_settings?.displayInNewsfeed,
  } as CardEditState
  const values = getCardValues({
    type,
    state: shown,
    // Only store changed settings. All other settings keep following the chapter and the attachment.
    setState: (change) => changeSettings(changesSince(shown, change(shown)) as PostSettings),
    chapterSettings: { ...library_settings, showTitle },
  })
  return (
    <CardValuesProvider value={values}>
      <Button variant="secondary" onClick={() => change({ panel: OPTIMIZE_PANEL })}>
        {t('common:optimize_for_matching', 'Optimize for matching')}
      </Button>
      <EditFields fields={FIELDS} />
    </CardValuesProvider>
  )
}
