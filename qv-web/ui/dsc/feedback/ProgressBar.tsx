import './ProgressBar.css'

interface ProgressBarProps {
  /** In percent. */
  completed: number
  label?: string
}

export const ProgressBar = ({ completed, label }: ProgressBarProps) => (
  <div
    role="progressbar"
    aria-label={label}
    aria-valuemin={0}
    aria-valuemax={100}
    aria-valuenow={Math.min(100, Math.round(completed))}
    className="progress-bar-container"
  >
    <div className="progress-bar-fill" style={{ width: `${completed}%` }} />
  </div>
)
