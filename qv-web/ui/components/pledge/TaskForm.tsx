import { useId } from 'react'
import { Button } from '../../dsc/button/Button'
import { SelectField } from '../../dsc/input/SelectField'
import { TextField } from '../../dsc/input/TextField'
import { Toggle } from '../../dsc/input/Toggle'
import { chooseFrequency, getTaskErrors, getTaskTexts, TASK_PERIOD_OPTIONS, type TaskItem } from './taskItems'

interface ActionItemProps {
  task: TaskItem
  showErr: boolean
  isOfPosting: boolean
  onChange(change: Partial<TaskItem>): void
  onDelete?(): void
}

export function TaskForm({ task, showErr, isOfPosting, onChange, onDelete }: ActionItemProps) {
  const hideId = useId()
  const errors = getTaskErrors(task)
  const texts = getTaskTexts(isOfPosting)
  const error = (name: keyof typeof errors) => showErr && errors[name] && texts.errors[name]
  return (
    <fieldset className="task-form">
      <TextField
        {...texts.title}
        autoComplete="off"
        error={error('label')}
        required
        value={task.label}
        onChange={(label) => onChange({ label })}
      />
      <TextField
        {...texts.description}
        error={error('description')}
        required
        value={task.description}
        onChange={(description) => onChange({ description })}
      />
      <SelectField
        label="How do you check off a completed task?*"
        error={error('reportingType')}
        value={task.reportingType}
        onChange={(type) => onChange({ reportingType: type as TaskItem['reportingType'] })}
      >
        <option value="">Select Reporting Type</option>
        {texts.reportingOptions.map(([type, label]) => (
          <option key={type} value={type}>
            {label}
          </option>
        ))}
      </SelectField>
      <SelectField
        label="How often is this task completed?*"
        error={error('refactoryPeriod')}
        value={task.refactoryPeriod}
        onChange={(period) => onChange(chooseFrequency(task, period as TaskItem['refactoryPeriod']))}
      >
        <option value="">Select Frequency</option>
        <option value="unlimited">Unlimited</option>
        {isOfPosting && <option value="one-time">One time</option>}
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
            error={error('timeUnit')}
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
        <label htmlFor={hideId}>Hide this task?</label>
        <Toggle id={hideId} value={task.hidden} onChange={(hidden) => onChange({ hidden })} />
        {onDelete && (
          <Button variant="quiet" size="small" onClick={onDelete}>
            Delete
          </Button>
        )}
      </div>
    </fieldset>
  )
}
