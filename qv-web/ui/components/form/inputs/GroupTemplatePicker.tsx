import { GroupTemplateSelect } from '../../group/screens'
import type { FormInputProps } from '../formSchema'

export default function GroupTemplatePicker(props: FormInputProps<string> & { defaultLabel?: string }) {
  return <GroupTemplateSelect {...props} handlePicker={({ target }) => props.onChange(target.value)} />
}
