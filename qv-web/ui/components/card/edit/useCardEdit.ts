import { useUpdateCardMutation } from 'qv-core/graphql/card/generated/mutations'
import { createCtx } from 'qv-core/utilities/createCtx'
import { useState } from 'react'
import { canUpdateField } from '../cardRights'
import type { ChapterSettings } from '../contentCard'
import type { CardScreenProps } from '../screens'
import { type CardEditState, type EditedCard, getEditState } from './cardEditState'
import { getCardUpdate } from './cardUpdate'

type Changes = Partial<CardEditState>

/** The card that a form changes, and how. */
export interface CardEdit {
  card: EditedCard
  /** Those of the chapter in which the card is shown. */
  chapterSettings?: ChapterSettings | null
  state: CardEditState
  handleUpdateState(changes: Changes | ((state: CardEditState) => Changes)): void
  handleAddToList(name: string, value: string): void
  handleSetList(name: string, value: string): void
  handleRemoveFromList(name: string, value: string): void
  getFeatureConstraintsForField(field: string): ReturnType<typeof canUpdateField>
  /** Closes the form when the server has the changes. */
  handleSubmit(): void
  handleClose(): void
  isSaving: boolean
  error?: Error
}

export const [useCardEdit, CardEditProvider] = createCtx<CardEdit>()

interface EditOptions extends Pick<CardScreenProps, 'chapterSettings' | 'close'> {
  card: EditedCard
}

export function useEditOf({ card, chapterSettings, close }: EditOptions): CardEdit {
  const [state, setState] = useState(() => getEditState(card))
  const [updateCard, { loading: isSaving, error }] = useUpdateCardMutation()

  const changeList = (name: string, change: (list: string[]) => string[]) =>
    setState((present) => ({ ...present, [name]: change((present[name as keyof CardEditState] as string[] | null | undefined) ?? []) }))

  async function handleSubmit() {
    try {
      await updateCard({ variables: getCardUpdate(card, state) })
    } catch {
      // Said in the form, which keeps what was typed.
      return
    }
    close()
  }

  return {
    ...{ card, chapterSettings, state, isSaving, error, handleSubmit },
    handleUpdateState: (changes) =>
      setState((present) => ({ ...present, ...(typeof changes === 'function' ? changes(present) : changes) })),
    handleAddToList: (name, value) => changeList(name, (list) => (list.includes(value) ? list : [...list, value])),
    handleSetList: (name, value) => changeList(name, () => [value]),
    handleRemoveFromList: (name, value) => changeList(name, (list) => list.filter((each) => each !== value)),
    getFeatureConstraintsForField: (field) => canUpdateField(card as Parameters<typeof canUpdateField>[0], field),
    handleClose: close,
  }
}
