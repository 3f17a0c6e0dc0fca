import type { ViewPermission } from 'qv-core/graphql/generated/schemaTypes'
import { useState } from 'react'
import { StepProgress } from '../../dsc/feedback/StepProgress'
import { useDraftState } from '../editing/FormDraft'
import { PledgeDetailsStep } from './PledgeDetailsStep'
import './PledgeForm.css'
import { PledgeTasksStep } from './PledgeTasksStep'
import type { TaskItem } from './taskItems'

export interface PledgeAnswers {
  title: string
  description: string
  /** Undefined when a pledge is edited, because its country can't be changed. */
  country?: string
  displayInNewsfeed?: boolean
  /** Only for users who manage the channel. Otherwise, the channel's own level applies. */
  protectionLevel?: ViewPermission
  actionItems: TaskItem[]
}

export const NO_ANSWERS: PledgeAnswers = { title: '', description: '', country: 'US', protectionLevel: 'private', actionItems: [] }

export interface StepProps {
  answers: PledgeAnswers
  change(answers: Partial<PledgeAnswers>): void
}

interface PledgeFormProps {
  initialState?: PledgeAnswers
  mode?: 'create' | 'edit'
  isSending: boolean
  onSubmit(answers: PledgeAnswers, before: PledgeAnswers): void
}

/** The form of a pledge: first its description, then its tasks. */
export function PledgeForm({ initialState = NO_ANSWERS, mode = 'create', isSending, onSubmit }: PledgeFormProps) {
  const [answers, setAnswers, before] = useDraftState('pledge', initialState)
  const [step, setStep] = useState(1)
  const change = (more: Partial<PledgeAnswers>) => setAnswers((before) => ({ ...before, ...more }))
  return (
    <div className="pledge-form">
      <StepProgress step={step} count={2} text={`Step ${step} of 2`} />
      {step === 1 ? (
        <PledgeDetailsStep answers={answers} change={change} next={() => setStep(2)} />
      ) : (
        <PledgeTasksStep
          answers={answers}
          change={change}
          back={() => setStep(1)}
          submitText={mode === 'edit' ? 'Save Changes' : undefined}
          isSending={isSending}
          submit={() => onSubmit(answers, before)}
        />
      )}
    </div>
  )
}
