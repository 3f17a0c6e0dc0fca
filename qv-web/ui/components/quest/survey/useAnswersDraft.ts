import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useEffectEvent } from 'react'

type Answers = Record<string, unknown>

export type AnswersDraft = ReturnType<typeof useAnswersDraft>

const storageKey = (userId = '', draftKey = '') => `answers ${userId} ${draftKey}`

/** Whoever logs out leaves no answers on a device that others use. */
export function clearAnswersOf(userId: string) {
  for (const key of Object.keys(localStorage)) if (key.startsWith(storageKey(userId))) localStorage.removeItem(key)
}

/** Answers that weren't sent yet, kept in this browser for the person who gave them. */
export function useAnswersDraft(draftKey: string) {
  const { currentUser } = useCurrentUser()
  const key = storageKey(currentUser?._id, draftKey)
  return {
    key,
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
        // Browsers tell only the other tabs.
        dispatchEvent(new StorageEvent('storage', { key }))
      } catch {
        // A full or closed storage keeps nothing; the answers are still on the screen.
      }
    },
    clear: () => localStorage.removeItem(key),
  }
}

/** Tells what is answered from elsewhere: in another tab, or by a picture that has arrived after its page was left. */
export function useAnswersUpdates({ key, read }: AnswersDraft, tell: (answers: Answers) => void) {
  const hear = useEffectEvent((event: StorageEvent) => event.key === key && tell(read()))
  useEffect(() => {
    const listen = (event: StorageEvent) => void hear(event)
    addEventListener('storage', listen)
    return () => removeEventListener('storage', listen)
  }, [])
}
