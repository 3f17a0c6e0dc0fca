import { useCurrentUser } from 'qv-core/client/currentUser'
import { unsentText } from 'qv-core/utilities/unsentText'
import { useEffect, useEffectEvent } from 'react'

/** What somebody has filled in of a form, or of a part of it, and what that began with. */
export interface BegunPart<State = unknown> {
  first: State
  state: State
}

interface BegunForm {
  type: string
  parts: Record<string, BegunPart>
}

/** Keeps a form that somebody has begun to fill in for one place or record, so that it is still there when the page is loaded again. */
export function unsentForm(userId: string | undefined, place: string) {
  const unsent = unsentText(userId ?? '', `form ${place}`)
  return {
    read: (): BegunForm | undefined => JSON.parse(unsent.read() || 'null') ?? undefined,
    keep: (form: BegunForm | undefined) => unsent.keep(form ? JSON.stringify(form) : ''),
  }
}

/** Where somebody is writing, or was shown again what he wrote: a place may be drawn several times on a page. */
const inHand = new Set<string>()

/** While this is drawn, what was begun there isn't shown a second time. */
export function useInHand(place: string) {
  useEffect(() => {
    inHand.add(place)
    return () => void inHand.delete(place)
  }, [place])
}

/** Shows again what somebody had begun at a place before the page was loaded, or before his login has ended. */
export function useFoundAgain<Begun>(place: string, find: (userId: string) => Begun | undefined, show: (begun: Begun) => void) {
  const { currentUser } = useCurrentUser()
  const userId = currentUser?._id
  const look = useEffectEvent(() => {
    const begun = userId && !inHand.has(place) ? find(userId) : undefined
    if (!begun) return
    inHand.add(place)
    show(begun)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once it is known who is here, and which record this is
  useEffect(() => look(), [userId, place])
}

/** Opens the form again in which somebody was writing at a place or about a record; `open` says how, by the form's type. */
export const useBegunForm = (place: string, open: Record<string, () => void>) =>
  useFoundAgain(
    place,
    (userId) => open[unsentForm(userId, place).read()?.type ?? ''],
    (show) => show(),
  )
