import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'
import { ConfirmBeforeClosing, UnsavedChanges } from './UnsavedChanges'

/** The surveys about a group that an earlier step has created or is editing. */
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
