import { ProgressBar } from './ProgressBar'
import './StepProgress.css'

interface StepProgressProps {
  /** The first is 1. */
  step: number
  count: number
  text?: string
}

/** How far somebody is in a form of several steps. */
export const StepProgress = ({ step, count, text = `${step} of ${count}` }: StepProgressProps) =>
  count > 1 && (
    <div className="step-progress">
      <p>{text}</p>
      <ProgressBar completed={(step / count) * 100} label={text} />
    </div>
  )
