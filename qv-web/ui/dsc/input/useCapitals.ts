import { useState } from 'react'

/**
 * Props for a text field with a code in capitals. The letters stay as they were typed, and only look like capitals: if a page replaces them,
 * on-screen keyboards repeat them, and the cursor jumps to the end.
 */
export function useCapitals(code: string, onChange: (code: string) => void) {
  const [typed, setTyped] = useState(code)
  return {
    autoCapitalize: 'characters',
    value: typed.toUpperCase() === code ? typed : code,
    onChange(text: string) {
      setTyped(text.trim())
      onChange(text.trim().toUpperCase())
    },
  }
}
