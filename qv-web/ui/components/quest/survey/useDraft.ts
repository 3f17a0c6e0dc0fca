import { useCurrentUser } from 'qv-core/client/currentUser'

type Answers = Record<string, unknown>

export type Draft = ReturnType<typeof useDraft>

const placeOf = (userId = '', place = '') => `answers ${userId} ${place}`

/** Whoever logs out leaves no answers on a device that others use. */
export function forgetAnswersOf(userId: string) {
  for (const key of Object.keys(localStorage)) if (key.startsWith(placeOf(userId))) localStorage.removeItem(key)
}

/** Answers that weren't sent yet, kept in this browser for the person who gave them. */
export function useDraft(place: string) {
  const { currentUser } = useCurrentUser()
  const key = placeOf(currentUser?._id, place)
  return {
    read(): Answers {
      try {
        return JSON.parse(localStorage.getItem(key) ?? '{}')
      } catch {
        return {}
      }
    },
    write(answers: Answers) {
      try {
        localStorage.setItem(key, JSON.stringify(answers))
      } catch {
        // A full or closed storage keeps nothing; the answers are still on the screen.
      }
    },
    clear: () => localStorage.removeItem(key),
  }
}
