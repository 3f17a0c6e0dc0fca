import { useEffect, useEffectEvent } from 'react'
import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'

/** The form goes on when the answers are saved. */
function UnsavedInForm({ onLoading }: Pick<FormInputProps, 'onLoading'>) {
  const tell = useEffectEvent(onLoading)
  useEffect(() => {
    tell(true)
    return () => tell(false)
  }, [])
  return null
}

/** The surveys of the group that an earlier step has made or is changing. */
export default function AnswerCustomSurveyInput({ responseStore, onLoading }: FormInputProps) {
  const group = findValue(responseStore, 'group') as { _id: string } | undefined
  return group && <GroupOptimizers group={group} whileUnsaved={() => <UnsavedInForm onLoading={onLoading} />} />
}
