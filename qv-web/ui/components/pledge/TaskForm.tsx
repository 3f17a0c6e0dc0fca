import { type ReactNode, useId } from 'react'
import { Button } from '../../dsc/button/Button'
import '../../dsc/input/field.css'
import { Toggle } from '../../dsc/input/Toggle'
import { chooseFrequency, getTaskErrors, TASK_PERIOD_OPTIONS, TASK_REPORTING_OPTIONS, type TaskItem } from './taskItems'

interface ActionItemProps {
  task: TaskItem
  showErr: boolean
  canBeOnce?: boolean
  onChange(change: Partial<TaskItem>): void
  onDelete?(): void
}

export function TaskForm({ task, showErr, canBeOnce, onChange, onDelete }: ActionItemProps) {
  const hideId = useId()
  const errors = getTaskErrors(task)
  const error = (name: keyof typeof errors, message: string) => (showErr && errors[name] ? message : undefined)
  const isWrong = (name: keyof typeof errors) => (showErr && errors[name]) || undefined
  return (
    <fieldset className="task-form">
      <Field title="Title *" error={error('label', 'Title is required')}>
        <input
          className="text-field"
          required
          aria-invalid={isWrong('label')}
          value={task.label}
          onChange={({ target }) => onChange({ label: target.value })}
        />
      </Field>
      <Field title="Description *" error={error('description', 'Description is required')}>
        <textarea
          className="text-field"
          required
          aria-invalid={isWrong('description')}
          value={task.description}
          onChange={({ target }) => onChange({ description: target.value })}
        />
      </Field>
      <Field title="How do you check off a completed task?*" error={error('reportingType', 'Select valid reporting type!')}>
        <select
          className="text-field"
          aria-invalid={isWrong('reportingType')}
          value={task.reportingType}
          onChange={({ target }) => onChange({ reportingType: target.value as TaskItem['reportingType'] })}
        >
          <option value="">Select Reporting Type</option>
          {TASK_REPORTING_OPTIONS.map(([value, label]) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
      </Field>
      <Field title="How often is this task completed?*" error={error('refactoryPeriod', 'Select valid frequency type!')}>
        <select
          className="text-field"
          aria-invalid={isWrong('refactoryPeriod')}
          value={task.refactoryPeriod}
          onChange={({ target }) => onChange(chooseFrequency(task, target.value as TaskItem['refactoryPeriod']))}
        >
          <option value="">Select Frequency</option>
          <option value="unlimited">Unlimited</option>
          {canBeOnce && <option value="one-time">One time</option>}
          <option value="limited">Custom</option>
        </select>
      </Field>
      {task.refactoryPeriod === 'limited' && (
        <div className="task-form-frequency">
          {error('timeUnit', '') !== undefined && <p className="task-form-error">Invalid Value, must be greater than 0</p>}
          <input
            className="text-field"
            type="number"
            min={1}
            step={1}
            required
            aria-label="How many times"
            aria-invalid={isWrong('timeUnit')}
            value={task.timeUnit}
            onChange={({ target }) => onChange({ timeUnit: target.value })}
          />
          {' times per '}
          <select
            className="text-field"
            aria-label="Period"
            value={task.timePeriod}
            onChange={({ target }) => onChange({ timePeriod: Number(target.value) })}
          >
            {TASK_PERIOD_OPTIONS.map(([hours, label]) => (
              <option key={hours} value={hours}>
                {label}
              </option>
            ))}
          </select>
        </div>
      )}
      <div className="task-form-end">
        <span id={hideId}>Hide this task?</span>
        <Toggle aria-labelledby={hideId} value={task.hidden} onChange={(hidden) => onChange({ hidden })} />
        {onDelete && (
          <Button variant="quiet" size="small" onClick={onDelete}>
            Delete
          </Button>
        )}
      </div>
    </fieldset>
  )
}

/** A question with what is wrong with its answer. */
export const Field = ({ title, error, children }: { title: string; error?: string; children: ReactNode }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: it stands around its field
  <label className="field-label">
    <span className="field-title">{title}</span>
    {children}
    {error && <span className="task-form-error">{error}</span>}
  </label>
)
