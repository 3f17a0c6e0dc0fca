import { useState } from 'react'
import { Toggle } from '../../../dsc/input/Toggle'
import { useAction } from '../../generic/useAction'

interface FeatureSetToggleProps {
  label: string
  isOn: boolean
  onChange(isOn: boolean): Promise<unknown>
}

/** Shows the new value at once, and the old one again if the server rejects the change. */
export function FeatureSetToggle({ label, isOn, onChange }: FeatureSetToggleProps) {
  const [pending, setPending] = useState<boolean>()
  const [change, { isRunning }] = useAction((value: boolean) => onChange(value))

  async function press(value: boolean) {
    if (isRunning) return
    setPending(value)
    await change(value)
    setPending(undefined)
  }
  return <Toggle aria-label={label} value={pending ?? isOn} onChange={press} />
}
