import type { AddPledgeInput } from 'qv-core/graphql/generated/schemaTypes'
import type { ReactNode } from 'react'
import { CenterModalHeaderFooter } from '../../dsc/overlay/CenterModalHeaderFooter'
import { useModal } from '../../dsc/overlay/useModal'
import { type ReportedTask, usePledgeReport } from './usePledgeReport'

interface ProofFormProps {
  task: ReportedTask
  title: string
  buttonText: string
  className: string
  /** The proof that the task is done. Missing until the user has entered it. */
  supplement: AddPledgeInput['supplement']
  children: ReactNode
}

/** Reports a task with its proof. If that fails, the proof stays in the form. */
export function ProofForm({ task, supplement, children, ...frame }: ProofFormProps) {
  const { closeModal } = useModal()
  const [report, { isRunning }] = usePledgeReport(task, closeModal)
  return (
    <CenterModalHeaderFooter
      {...frame}
      subtitle={task.pledge.label}
      buttonDisabled={!supplement || isRunning}
      onClick={() => report({ supplement })}
    >
      {children}
    </CenterModalHeaderFooter>
  )
}
