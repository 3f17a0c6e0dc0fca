import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useEffectEvent } from 'react'

type Answers = Record<string, unknown>

export type AnswersDraft = ReturnType<typeof useAnswersDraft>

const storageKey = (userId = '', draftKey = '') => `answers ${userId} ${draftKey}`

/** Deletes the user's answers when they log out, because others may use the device. */
export function clearAnswersOf(userId: string) {
  for (const key of Object.keys(localStorage)) if (key.startsWith(storageKey(userId))) localStorage.removeItem(key)
}

/** Unsent answers, stored in this browser by user. */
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
        // Browsers send this event only to other tabs, but listeners in this tab need it too.
        dispatchEvent(new StorageEvent('storage', { key }))
      } catch {
        // If the storage is full or disabled, the answers are still on the screen.
      }
    },
    clear: () => localStorage.removeItem(key),
  }
}

/** Reports answers that were stored elsewhere: in another tab, or by an upload that finished after its page was left. */
export function useAnswersUpdates({ key, read }: AnswersDraft, onChange: (answers: Answers) => void) {
  const handleStorage = useEffectEvent((event: StorageEvent) => event.key === key && onChange(read()))
  useEffect(() => {
    const listen = (event: StorageEvent) => void handleStorage(event)
    addEventListener('storage', listen)
    return () => removeEventListener('storage', listen)
  }, [])
}
