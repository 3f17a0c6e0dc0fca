import { hideKeyboard } from 'qv-core/services/phoneShell'

interface KeyEvent {
  key: string
  keyCode: number
}

/** Handles one key: hides the on-screen keyboard and calls back. */
export function handleKeyPress<Event extends KeyEvent>(event: Event, key: string, keyCode: number, callback?: (event: Event) => void) {
  if (event.key !== key && event.keyCode !== keyCode) return
  hideKeyboard()
  callback?.(event)
}
