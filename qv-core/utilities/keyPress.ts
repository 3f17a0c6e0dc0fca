import { hideKeyboard } from 'qv-core/services/phoneShell'

interface KeyEvent {
  key: string
  keyCode: number
}

/** Calls back when the key is the wanted one, and puts a phone's keyboard away. */
export function handleKeyPress<Event extends KeyEvent>(event: Event, key: string, keyCode: number, callback?: (event: Event) => void) {
  if (event.key !== key && event.keyCode !== keyCode) return
  hideKeyboard()
  callback?.(event)
}
