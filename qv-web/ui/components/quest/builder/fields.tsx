import type { Dispatch, SetStateAction } from 'react'
import { Toggle } from '../../../dsc/input/Toggle'
import { ImageUpload } from '../../../dsc/upload/ImageUpload'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import './fields.css'

interface SwitchRowProps {
  label: string
  value?: boolean | null
  onChange(value: boolean): void
}

export const SwitchRow = ({ label, value, onChange }: SwitchRowProps) => (
  <label className="builder-switch-row">
    {label}
    <Toggle value={Boolean(value)} onChange={onChange} />
  </label>
)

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
