import { TextField, type TextFieldProps } from '../../dsc/input/TextField'
import './SkyField.css'

export interface SkyFieldProps extends Omit<TextFieldProps, 'label' | 'placeholder' | 'className'> {
  label: string
}

/** One line of text; its name stands in it until something is typed. */
export const SkyField = ({ label, ...field }: SkyFieldProps) => (
  <TextField maxLength={256} {...field} placeholder={label} className="sky-field" />
)
