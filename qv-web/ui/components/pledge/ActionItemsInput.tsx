import { useState } from 'react'
import { Button } from '../../dsc/button/Button'
import { PlusIcon } from '../../dsc/icons'
import type { FormInputProps } from '../form/formSchema'
import { TaskForm } from './TaskForm'
import './ActionItemsInput.css'
import { areTasksComplete, NEW_POSTING_TASK, NEW_TASK, type TaskItem } from './taskItems'

interface ActionItemsInputProps extends Pick<FormInputProps<TaskItem[]>, 'value' | 'onChange'> {
  /** Marks missing and invalid fields. By default, this only happens when the user tries to add another task. */
  showErr?: boolean
  /** The tasks belong to a posting. Only those can be one-time tasks. */
  isOfPosting?: boolean
}

/** The tasks of a pledge. At least one is always shown. */
export default function ActionItemsInput({ value, onChange, showErr = false, isOfPosting = false }: ActionItemsInputProps) {
  const [showsMissing, setShowsMissing] = useState(false)
  const newTask = isOfPosting ? NEW_POSTING_TASK : NEW_TASK
  const tasks = value?.length ? value : [newTask]
  function add() {
    const isComplete = areTasksComplete(tasks)
    setShowsMissing(!isComplete)
    if (isComplete) onChange([...tasks, newTask])
  }
  return (
    <div className="action-items">
      {tasks.map((task, index) => (
        <TaskForm
          key={task._id ?? index}
          task={task}
          showErr={showErr || showsMissing}
          isOfPosting={isOfPosting}
          onChange={(change) => onChange(tasks.with(index, { ...task, ...change }))}
          onDelete={index > 0 ? () => onChange(tasks.toSpliced(index, 1)) : undefined}
        />
      ))}
      <Button variant="secondary" icon={<PlusIcon size={18} />} onClick={add}>
        Add Task
      </Button>
    </div>
  )
}
