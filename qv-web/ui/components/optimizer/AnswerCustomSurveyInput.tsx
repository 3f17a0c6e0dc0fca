import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'
import { Unsaved } from './Unsaved'

/** The surveys of the group that an earlier step has made or is changing. */
export default function AnswerCustomSurveyInput({ responseStore, onLoading }: FormInputProps) {
  const group = findValue(responseStore, 'group') as { _id: string } | undefined
  // The form goes on when the answers are saved.
  return group && <GroupOptimizers group={group} whileUnsaved={() => <Unsaved tell={onLoading} />} />
}
