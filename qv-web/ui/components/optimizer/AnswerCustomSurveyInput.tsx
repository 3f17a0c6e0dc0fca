import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'

/** The surveys of the group that an earlier step has made or is changing. */
export default function AnswerCustomSurveyInput({ responseStore }: FormInputProps) {
  const group = findValue(responseStore, 'group') as { _id: string } | undefined
  return group && <GroupOptimizers group={group} />
}
