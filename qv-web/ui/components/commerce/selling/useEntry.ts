import { useState } from 'react'

/** Something that is being written, and handed over once it has no faults. They are said from the first try on. */
export function useEntry<Entry extends object, Field extends string>(
  initial: Entry,
  findFaults: (entry: Entry) => Partial<Record<Field, string>>,
  onSave: (entry: Entry) => void,
) {
  const [entry, setEntry] = useState(initial)
  const [isChecked, setChecked] = useState(false)
  const found = findFaults(entry)
  return {
    entry,
    change: (changes: Partial<Entry>) => setEntry({ ...entry, ...changes }),
    faults: isChecked ? found : ({} as typeof found),
    save() {
      setChecked(true)
      if (Object.keys(found).length === 0) onSave(entry)
    },
  }
}
