import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { createCtx } from 'qv-core/utilities/createCtx'
import { useTranslation } from 'react-i18next'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useDraftState } from '../../editing/FormDraft'
import { getCardValues } from '../../editing/useCardValues'
import { useSaveAll } from '../../editing/useSaveAll'
import { useAction } from '../../generic/useAction'
import { canChooseAnonymity, canUpdateField } from '../cardPermissions'
import type { ChapterSettings } from '../contentCard'
import type { CardScreenProps } from '../screens'
import { type EditedCard, getEditState } from './cardEditState'
import { getCardUpdate } from './cardUpdate'

/** The card being edited, and how to save it. The edited values are in `useCardValues`. */
export interface CardEdit {
  card: EditedCard
  /** Saves the changes and then closes the form. */
  handleSubmit(): void
  handleClose(): void
  /** The changes, or a file that belongs to them, are still being sent. */
  isSaving: boolean
  error?: string
  /** An announcement to the members that hasn't been sent yet. */
  announcement: string
  setAnnouncement(text: string): void
}

export const [useCardEdit, CardEditProvider] = createCtx<CardEdit>()

interface EditOptions extends Pick<CardScreenProps, 'chapterSettings' | 'close'> {
  card: EditedCard
}

/** The settings of the chapter, from the list that shows the card or else from the card's reference. */
function getChapterSettings({ card, chapterSettings }: Omit<EditOptions, 'close'>): ChapterSettings {
  const chapter = card.reference?.chapterSource
  return { showTitle: chapter?.showTitle, ...(chapterSettings ?? chapter?.library_settings) }
}

export function useCardEditValue({ card, chapterSettings, close }: EditOptions) {
  const { currentUser } = useCurrentUser()
  // Keep the initial values, so that changes by others aren't overwritten when saving.
  const [state, setState, before] = useDraftState('edit', () => getEditState(card))
  const [announcement, setAnnouncement] = useDraftState('announcement', '')
  const { t } = useTranslation()
  const [updateCard] = useUpdateCardMutation()
  const saveAll = useSaveAll(before, state, async (current, saved) => {
    const changes = getCardUpdate(card, saved, current)
    if (changes) await updateCard({ variables: changes })
  })
  const [handleSubmit, { isRunning: isSaving, error }] = useAction(
    async () => {
      await saveAll()
      close()
    },
    {
      showsError: true,
      confirm: announcement && t('common:unsent_announcement', "Your announcement hasn't been sent. Save without sending it?"),
      confirmLabel: t('common:global.verbs.save', 'Save'),
    },
  )

  const leave = useConfirmBeforeClosing(!isSame(before, state))

  const edit: CardEdit = { card, isSaving, error, handleSubmit, handleClose: leave ?? close, announcement, setAnnouncement }
  const values = getCardValues({
    type: card.type,
    state,
    setState,
    chapterSettings: getChapterSettings({ card, chapterSettings }),
    canChooseAnonymity: canChooseAnonymity(card, currentUser?._id),
    getFeatureConstraintsForField: (field) => canUpdateField(card as Parameters<typeof canUpdateField>[0], field),
  })
  return { edit, values }
}
