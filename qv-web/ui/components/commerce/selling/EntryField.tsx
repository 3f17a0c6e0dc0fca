import type { ComponentProps } from 'react'
import { FilledTextField } from '../../../dsc/input/FilledTextField'

type EntryFieldProps = Omit<ComponentProps<typeof FilledTextField>, 'error' | 'helperText'> & { error?: string; hint?: string }

/** A required field with its error message. */
export const EntryField = ({ error, hint, ...field }: EntryFieldProps) => (
  <FilledTextField required error={Boolean(error)} helperText={error ?? hint} {...field} />
)
