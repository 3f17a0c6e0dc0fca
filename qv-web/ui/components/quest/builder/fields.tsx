import { type Dispatch, type SetStateAction, useId } from 'react'
import { Toggle } from '../../../dsc/input/Toggle'
import { ImageUpload } from '../../../dsc/upload/ImageUpload'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import './fields.css'

interface SwitchRowProps {
  label: string
  value?: boolean | null
  onChange(value: boolean): void
}

export function SwitchRow({ label, value, onChange }: SwitchRowProps) {
  const id = useId()
  return (
    <div className="builder-switch-row">
      <span id={id}>{label}</span>
      <Toggle aria-labelledby={id} value={Boolean(value)} onChange={onChange} />
    </div>
  )
}

interface PictureFieldProps {
  state: ImageUploadState
  setState: Dispatch<SetStateAction<ImageUploadState>>
  /** Shown until a picture is chosen. Never stored. */
  fallback: string
  isRound?: boolean
}

export const PictureField = ({ state, setState, fallback, isRound }: PictureFieldProps) => (
  <ImageUpload
    state={{ ...state, image: state.image || fallback }}
    setState={setState}
    className={isRound ? 'builder-picture round' : 'builder-picture'}
    loaderSize={100}
    small={isRound}
  />
)
