import { createCtx } from 'qv-core/utilities/createCtx'
import type { canUpdateField } from '../card/cardPermissions'
import type { ChapterSettings } from '../card/contentCard'
import type { CardEditState } from '../card/edit/cardEditState'

type Changes = Partial<CardEditState>

interface ValuesOptions {
  type: string | null | undefined
  state: CardEditState
  setState(change: (current: CardEditState) => CardEditState): void
  /** Settings of the chapter that contains the card. */
  chapterSettings?: ChapterSettings | null
  /** What the viewer may change. By default everything, for new cards. */
  getFeatureConstraintsForField?(field: string): ReturnType<typeof canUpdateField>
  /** The viewer may choose to post anonymously. */
  canChooseAnonymity?: boolean
}

/** The values of a new or existing card, and the handlers with which inputs change them. */
export function getCardValues({ setState, getFeatureConstraintsForField = () => true, ...values }: ValuesOptions) {
  const handleUpdateState = (changes: Changes | ((state: CardEditState) => Changes)) =>
    setState((current) => ({ ...current, ...(typeof changes === 'function' ? changes(current) : changes) }))
  const changeList = (name: string, change: (list: string[]) => string[]) =>
    handleUpdateState((current) => ({ [name]: change((current[name as keyof CardEditState] as string[] | null | undefined) ?? []) }))
  return {
    ...values,
    getFeatureConstraintsForField,
    handleUpdateState,
    handleAddToList: (name: string, value: string) => changeList(name, (list) => (list.includes(value) ? list : [...list, value])),
    handleRemoveFromList: (name: string, value: string) => changeList(name, (list) => list.filter((each) => each !== value)),
  }
}

export type CardValues = ReturnType<typeof getCardValues>

export const [useCardValues, CardValuesProvider] = createCtx<CardValues>()
