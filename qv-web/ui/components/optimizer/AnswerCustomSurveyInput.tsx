import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'
import { ConfirmBeforeClosing, UnsavedChanges } from './UnsavedChanges'

/** The surveys of the group that an earlier step has made or is changing. */
export default function AnswerCustomSurveyInput({ responseStore, onLoading }: FormInputProps) {
  const group = findValue(responseStore, 'group') as { _id: string } | undefined
  if (!group) return null
  return (
    <GroupOptimizers
      group={group}
      renderUnsaved={() => (
        <>
          {/* The form goes on when the answers are saved. */}
          <UnsavedChanges onChange={onLoading} />
          <ConfirmBeforeClosing />
        </>
      )}
    />
  )
}
