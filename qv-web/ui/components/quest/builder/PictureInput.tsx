import { type SetStateAction, useState } from 'react'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import { PictureField } from './fields'

interface PictureInputProps {
  value: string | null | undefined
  /** Gets the picture's address, when it has one. */
  onChange(address: string): void
  standIn: string
  isRound?: boolean
  label?: string
}

/** A picture of a form that holds addresses alone. */
export function PictureInput({ value, onChange, standIn, isRound, label }: PictureInputProps) {
  const [state, setState] = useState<ImageUploadState>({ image: value ?? '' })
  function follow(next: SetStateAction<ImageUploadState>) {
    setState(next)
    if (typeof next !== 'function' && !next.loading) onChange(next.image)
  }
  const field = <PictureField {...{ state, standIn, isRound }} setState={follow} />
  if (!label) return field
  return (
    <div>
      <p className="field-label">{label}</p>
      {field}
    </div>
  )
}
