import { findValue } from '../form/findValue'
import type { FormInputProps } from '../form/formSchema'
import GroupOptimizers from './GroupOptimizers'
import { AsksBeforeClosing, Unsaved } from './Unsaved'

/** The surveys of the group that an earlier step has made or is changing. */
export default function AnswerCustomSurveyInput({ responseStore, onLoading }: FormInputProps) {
  const group = findValue(responseStore, 'group') as { _id: string } | undefined
  if (!group) return null
  return (
    <GroupOptimizers
      group={group}
      whileUnsaved={() => (
        <>
          {/* The form goes on when the answers are saved. */}
          <Unsaved tell={onLoading} />
          <AsksBeforeClosing />
        </>
      )}
    />
  )
}
