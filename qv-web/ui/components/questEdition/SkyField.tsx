import { TextField, type TextFieldProps } from '../../dsc/input/TextField'
import './SkyField.css'

export interface SkyFieldProps extends Omit<TextFieldProps, 'label' | 'placeholder' | 'className'> {
  label: string
}

/** A single-line text field with its label as the placeholder. */
export const SkyField = ({ label, ...field }: SkyFieldProps) => (
  <TextField maxLength={256} {...field} placeholder={label} className="sky-field" />
)
