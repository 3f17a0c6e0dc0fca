import { type SetStateAction, useState } from 'react'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import { PictureField } from './fields'

interface PictureInputProps {
  value: string | null | undefined
  /** Gets the picture's URL once it is uploaded. */
  onChange(url: string): void
  fallback: string
  isRound?: boolean
  label?: string
}

/** A picture field for forms that only store URLs. */
export function PictureInput({ value, onChange, fallback, isRound, label }: PictureInputProps) {
  const stored = { image: value ?? '' }
  const [upload, setUpload] = useState<ImageUploadState>()
  const state = upload?.loading ? upload : stored
  function updateUpload(next: SetStateAction<ImageUploadState>) {
    setUpload((previous = stored) => (typeof next === 'function' ? next(previous) : next))
    if (typeof next !== 'function' && !next.loading) onChange(next.image)
  }
  const field = <PictureField {...{ state, fallback, isRound }} setState={updateUpload} />
  if (!label) return field
  return (
    <div>
      <p className="field-label">{label}</p>
      {field}
    </div>
  )
}
