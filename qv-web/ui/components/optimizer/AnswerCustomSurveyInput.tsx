import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'
import { ConfirmBeforeClosing, UnsavedChanges } from './UnsavedChanges'

/** Surveys about the group that this form creates or edits. */
export default function AnswerCustomSurveyInput({ responseStore, onLoading }: FormInputProps) {
  const group = findValue(responseStore, 'group') as { _id: string } | undefined
  if (!group) return null
  return (
    <GroupOptimizers
      group={group}
      renderUnsaved={() => (
        <>
          {/* The form can't continue until the answers are saved. */}
          <UnsavedChanges onChange={onLoading} />
          <ConfirmBeforeClosing />
        </>
      )}
    />
  )
}
