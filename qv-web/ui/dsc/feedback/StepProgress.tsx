import { ProgressBar } from './ProgressBar'
import './StepProgress.css'

interface StepProgressProps {
  /** Counted from 1. */
  step: number
  count: number
  text?: string
}

/** The progress in a form with several steps. */
export const StepProgress = ({ step, count, text = `${step} of ${count}` }: StepProgressProps) =>
  count > 1 && (
    <div className="step-progress">
      {/* Screen readers announce the step when it changes. */}
      <p role="status">{text}</p>
      <ProgressBar completed={(step / count) * 100} label={text} />
    </div>
  )
