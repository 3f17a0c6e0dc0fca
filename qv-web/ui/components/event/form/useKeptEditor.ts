import { isSame } from 'qv-core/rules/changes'
import { useEffect, useEffectEvent } from 'react'
import { useQuestionBeforeClosing } from '../../../dsc/overlay/useClosing'
import { useKeptState } from '../../editing/KeptForm'
import type { BegunPart } from '../../editing/unsentForm'

// What somebody fills in over the event's form is kept with it, though it counts only once he has saved it there.

export interface KeptEntry<Entry> {
  begun: BegunPart<Entry>
  keep(entry?: BegunPart<Entry>): void
}

/** For the form: gives the way to open the editor, which is open again when the form is found again. */
export function useKeptEditor<Entry>(name: string, open: (entry: KeptEntry<Entry>) => void) {
  const [begun, keep] = useKeptState<BegunPart<Entry> | undefined>(name, undefined)
  const openAgain = useEffectEvent(() => begun && open({ begun, keep }))
  useEffect(() => void openAgain(), [])
  return (entry: Entry) => open({ begun: { first: entry, state: entry }, keep })
}

/** For the editor: what is filled in there by now, until it closes. */
export function useKeptEntry<Entry>({ begun: { first }, keep }: KeptEntry<Entry>, state: Entry) {
  const isChanged = !isSame(first, state)
  useQuestionBeforeClosing(isChanged)
  useEffect(() => keep(isChanged ? { first, state } : undefined))
  useEffect(() => () => keep(undefined), [keep])
}
