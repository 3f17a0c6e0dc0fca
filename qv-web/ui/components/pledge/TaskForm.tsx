import { useId } from 'react'
import { Button } from '../../dsc/button/Button'
import { SelectField } from '../../dsc/input/SelectField'
import { TextField } from '../../dsc/input/TextField'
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
  const error = (name: keyof typeof errors, message: string) => showErr && errors[name] && message
  return (
    <fieldset className="task-form">
      <TextField
        label="Title *"
        error={error('label', 'Title is required')}
        required
        value={task.label}
        onChange={(label) => onChange({ label })}
      />
      <TextField
        label="Description *"
        error={error('description', 'Description is required')}
        rows={3}
        required
        value={task.description}
        onChange={(description) => onChange({ description })}
      />
      <SelectField
        label="How do you check off a completed task?*"
        error={error('reportingType', 'Select valid reporting type!')}
        value={task.reportingType}
        onChange={(type) => onChange({ reportingType: type as TaskItem['reportingType'] })}
      >
        <option value="">Select Reporting Type</option>
        {TASK_REPORTING_OPTIONS.map(([value, label]) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      </SelectField>
      <SelectField
        label="How often is this task completed?*"
        error={error('refactoryPeriod', 'Select valid frequency type!')}
        value={task.refactoryPeriod}
        onChange={(period) => onChange(chooseFrequency(task, period as TaskItem['refactoryPeriod']))}
      >
        <option value="">Select Frequency</option>
        <option value="unlimited">Unlimited</option>
        {canBeOnce && <option value="one-time">One time</option>}
        <option value="limited">Custom</option>
      </SelectField>
      {task.refactoryPeriod === 'limited' && (
        <div className="task-form-frequency">
          <TextField
            type="number"
            min={1}
            step={1}
            required
            aria-label="How many times"
            error={error('timeUnit', 'Invalid Value, must be greater than 0')}
            value={task.timeUnit}
            onChange={(timeUnit) => onChange({ timeUnit })}
          />
          {' times per '}
          <SelectField aria-label="Period" value={task.timePeriod} onChange={(hours) => onChange({ timePeriod: Number(hours) })}>
            {TASK_PERIOD_OPTIONS.map(([hours, label]) => (
              <option key={hours} value={hours}>
                {label}
              </option>
            ))}
          </SelectField>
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
