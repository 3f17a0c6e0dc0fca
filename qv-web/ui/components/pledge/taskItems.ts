import { type PledgeKeyInput, TaskReportingType } from 'qv-core/graphql/generated/schemaTypes'
import { slugify } from 'qv-core/utilities/text'

/** A task that is being edited. */
export interface TaskItem {
  /** Only stored tasks have one. */
  _id?: string | null
  label: string
  description: string
  reportingType: TaskReportingType | ''
  refactoryPeriod: 'unlimited' | 'limited' | 'one-time' | ''
  /** How often per period. */
  timeUnit?: number | string
  /** In hours. */
  timePeriod?: number
  hidden: boolean
}

export const NEW_TASK: TaskItem = { label: '', description: '', reportingType: '', refactoryPeriod: '', hidden: false }

/** A new task of a posting. */
export const NEW_POSTING_TASK: TaskItem = { ...NEW_TASK, refactoryPeriod: 'unlimited' }

export const TASK_REPORTING_OPTIONS: [TaskReportingType, string][] = [
  [TaskReportingType.Done, 'Mark as complete'],
  [TaskReportingType.AddNote, 'Add a note'],
  [TaskReportingType.RegisterUser, 'Register a User'],
  [TaskReportingType.UploadImage, 'Upload an Image or File'],
]

interface TaskTexts {
  title: { label: string; placeholder?: string }
  description: { label: string; placeholder?: string; rows: number }
  reportingOptions: typeof TASK_REPORTING_OPTIONS
  errors: Record<keyof ReturnType<typeof getTaskErrors>, string>
}

const PLEDGE_TASK_TEXTS: TaskTexts = {
  title: { label: 'Title *' },
  description: { label: 'Description *', rows: 3 },
  reportingOptions: [
    [TaskReportingType.Done, 'Mark as Complete'],
    [TaskReportingType.AddNote, 'Add a Note'],
    ...TASK_REPORTING_OPTIONS.slice(2),
  ],
  errors: {
    label: 'Title is required',
    description: 'Description is required',
    reportingType: 'Select valid reporting type!',
    refactoryPeriod: 'Select valid frequency type!',
    timeUnit: 'Invalid Value, must be greater than 0',
  },
}

const POSTING_TASK_TEXTS: TaskTexts = {
  title: { label: 'Task title', placeholder: 'Enter task title' },
  description: { label: 'Task description', placeholder: 'Enter task description', rows: 10 },
  reportingOptions: TASK_REPORTING_OPTIONS,
  errors: {
    ...PLEDGE_TASK_TEXTS.errors,
    label: 'label is required!',
    description: 'Description is required!',
    timeUnit: 'Invalid value, must be greater than 0',
  },
}

export const getTaskTexts = (isOfPosting: boolean) => (isOfPosting ? POSTING_TASK_TEXTS : PLEDGE_TASK_TEXTS)

export const TASK_PERIOD_OPTIONS: [number, string][] = [
  [24, 'Day'],
  [168, 'Week'],
  [720, 'Month'],
]

/** In hours: so long that the task never becomes due again. */
const ONE_TIME_PERIOD = 999_999

/** By default, a custom frequency is once a day. */
export const chooseFrequency = (
  { timeUnit = 1, timePeriod = TASK_PERIOD_OPTIONS[0][0] }: TaskItem,
  refactoryPeriod: TaskItem['refactoryPeriod'],
) => (refactoryPeriod === 'limited' ? { refactoryPeriod, timeUnit, timePeriod } : { refactoryPeriod })

/** Which fields are missing or invalid. */
export const getTaskErrors = ({ label, description, reportingType, refactoryPeriod, timeUnit }: TaskItem) => ({
  label: !label.trim(),
  description: !description.trim(),
  reportingType: !reportingType,
  refactoryPeriod: !refactoryPeriod,
  timeUnit: refactoryPeriod === 'limited' && !(Number.parseInt(String(timeUnit), 10) > 0),
})

export const areTasksComplete = (tasks: readonly TaskItem[]) =>
  tasks.length > 0 && !tasks.some((task) => Object.values(getTaskErrors(task)).includes(true))

/** The tasks as they are stored. New ones get an id that starts with the pledge's. */
export const toPledgeKeys = (tasks: readonly TaskItem[], pledgeId: string): PledgeKeyInput[] =>
  tasks.map(({ _id, label, description, reportingType, hidden, refactoryPeriod, timeUnit, timePeriod }) => ({
    _id: _id ?? slugify(pledgeId + label),
    label,
    description,
    reportingType: reportingType || null,
    hidden,
    ...(refactoryPeriod === 'one-time'
      ? { refactoryPeriod: ONE_TIME_PERIOD, limitPerRefractoryPeriod: 1 }
      : {
          refactoryPeriod: refactoryPeriod === 'limited' ? (timePeriod ?? 1) : 0,
          limitPerRefractoryPeriod: timeUnit ? Number.parseInt(String(timeUnit), 10) : null,
        }),
  }))

export const toTaskItem = (key: PledgeKeyInput): TaskItem => ({
  _id: key._id,
  label: key.label ?? '',
  description: key.description ?? '',
  reportingType: key.reportingType ?? '',
  hidden: Boolean(key.hidden),
  ...(key.refactoryPeriod === ONE_TIME_PERIOD
    ? { refactoryPeriod: 'one-time' }
    : key.refactoryPeriod
      ? { refactoryPeriod: 'limited', timePeriod: key.refactoryPeriod, timeUnit: key.limitPerRefractoryPeriod ?? 1 }
      : { refactoryPeriod: 'unlimited' }),
})
