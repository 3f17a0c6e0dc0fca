import { useState } from 'react'
import { Toggle } from '../../../dsc/input/Toggle'
import { useAction } from '../../generic/useAction'

interface FeatureSwitchProps {
  label: string
  isOn: boolean
  onChange(isOn: boolean): Promise<unknown>
}

/** Changes at once, and back if the server rejects the change. */
export function FeatureSetToggle({ label, isOn, onChange }: FeatureSwitchProps) {
  const [wanted, setWanted] = useState<boolean>()
  const [change, { isRunning }] = useAction((value: boolean) => onChange(value))

  async function press(value: boolean) {
    if (isRunning) return
    setWanted(value)
    await change(value)
    setWanted(undefined)
  }
  return <Toggle aria-label={label} value={wanted ?? isOn} onChange={press} />
}
