import type { CardEditState, EditedCard } from '../card/edit/cardEditState'
import type { CardEdit } from '../card/edit/useCardEdit'

interface Draft extends Pick<CardEdit, 'state' | 'chapterSettings'> {
  type?: string | null
  /** The members that are asked for. */
  offered: readonly string[]
  change(changes: Partial<CardEditState>): void
}

/** Lets the inputs of the forms that edit a card fill in one that isn't there yet. */
export function getDraftEdit({ type, state, chapterSettings, offered, change }: Draft): CardEdit {
  const changeList = (name: string, edit: (list: string[]) => string[]) =>
    change({ [name]: edit((state[name as keyof CardEditState] as string[] | null | undefined) ?? []) })
  const nothing = () => undefined
  return {
    ...{ state, chapterSettings },
    card: { _id: '', type } as EditedCard,
    handleUpdateState: (changes) => change(typeof changes === 'function' ? changes(state) : changes),
    handleAddToList: (name, value) => changeList(name, (list) => [...list, value]),
    handleSetList: (name, value) => changeList(name, () => [value]),
    handleRemoveFromList: (name, value) => changeList(name, (list) => list.filter((each) => each !== value)),
    getFeatureConstraintsForField: (field) => offered.includes(field),
    handleSubmit: nothing,
    handleClose: nothing,
    isSaving: false,
  }
}
