import type { ComponentProps } from 'react'
import { FilledTextField } from '../../../dsc/input/FilledTextField'

type EntryFieldProps = Omit<ComponentProps<typeof FilledTextField>, 'error' | 'helperText'> & { error?: string; hint?: string }

/** A field that has to be filled in, and says what is wrong with it. */
export const EntryField = ({ error, hint, ...field }: EntryFieldProps) => (
  <FilledTextField required error={Boolean(error)} helperText={error ?? hint} {...field} />
)
