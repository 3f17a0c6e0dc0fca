import type { CardEditState } from '../card/edit/cardEditState'
import { EditFields } from '../card/edit/fields/EditFields'
import { POST_SETTINGS } from '../card/edit/post/postSettings'
import { CardEditProvider } from '../card/edit/useCardEdit'
import { buildCardInput, type PostSettings } from './cardInput'
import { getDraftEdit } from './draftEdit'
import { useNewPost } from './useNewPost'

/** Whether the author is shown is chosen beside his name, and a place in the order is for posts that are there. */
const OFFERED = [
  ...['displayInNewsfeed', 'showCreateChildren', 'engagementTypes', 'defaultViewType'],
  ...['isTemplate', 'showTitle', 'canMembersSuggestEdits'],
]

/** The settings of a post that is being written, as its editors find them later. */
export default function NewPostSettingsPanel() {
  const { state, chapter, changeSettings } = useNewPost()
  const { type, displayInNewsfeed } = buildCardInput(state)
  const { library_settings, showTitle } = chapter ?? {}
  const edit = getDraftEdit({
    type,
    offered: OFFERED,
    chapterSettings: { ...library_settings, showTitle },
    state: {
      engagementTypes: library_settings?.engagementTypes,
      ...state.settings,
      displayInNewsfeed: displayInNewsfeed ?? library_settings?.displayInNewsfeed,
    } as CardEditState,
    change: (changes) => changeSettings(changes as PostSettings),
  })
  return (
    <CardEditProvider value={edit}>
      <EditFields fields={POST_SETTINGS} />
    </CardEditProvider>
  )
}
