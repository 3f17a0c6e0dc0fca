import type { MobilizeEffortFragment } from 'qv-core/graphql/card/generated/fragments'
import type { ApplicationStatus, CustomFieldValueInput, PostingStatus, PostingType } from 'qv-core/graphql/generated/schemaTypes'
import { fieldKey } from '../account/customStep/answers'
import { isAliasItem } from '../card/contentCard'
import { answerTo, type FormAnswers, type FormStep } from './application/formSteps'

// A posting offers positions. Its details are the answers to the posting form.

export type Posting = MobilizeEffortFragment

/** An answer, as it is sent or received. */
export interface PostingValue {
  id?: string | null
  customText?: string | null
  values?: readonly (string | null | undefined)[] | null
}
export type PostingValues = readonly (PostingValue | null)[] | null | undefined

const POSTING_FIELD_LABELS: Record<string, string> = {
  jobTitle: 'Title',
  employerName: 'Employer',
  employerWebsite: 'Website',
  jobLocation: 'Location',
  numberHires: 'Number of Positions',
  numberGoals: 'Number of Positions',
  jobDescription: 'Description of Position',
  jobLocationRequirement: 'Location Requirement',
  jobIndustry: 'Industry',
  jobAgreement: 'Agreement Type',
  jobTerm: 'Schedule',
  jobEducation: 'Desired Education Level',
  jobExperience: 'Desired Experience',
  citizenRequirement: 'Citizenship required',
  securityClearance: 'Security Clearance required',
  jobSalary: 'Base Salary',
  workHours: 'Typical Hours',
  jobBenefit: 'Additional Benefits',
}

const POSTING_HEADER_FIELDS = [
  'jobSalary',
  'jobTitle',
  'employerWebsite',
  'jobLocation',
  'salary',
  'jobLocationRequirement',
  'employerName',
  'postingImage',
]
const POSTING_LONG_FIELDS = ['jobDescription', 'jobBenefit']

export const getPostingFieldValue = (values: PostingValues, id: string): string | null =>
  values?.find((value) => value?.id === id)?.values?.[0] ?? null

/** The details shown below a posting's header, long texts first. */
export function getPostingDetails(values: PostingValues) {
  const details = (values ?? []).flatMap((value) => {
    const { id, customText, values: texts } = value ?? {}
    const text = texts?.[0]
    if (!id || !text || POSTING_HEADER_FIELDS.includes(id)) return []
    return { id, title: customText || POSTING_FIELD_LABELS[id], text, isLong: POSTING_LONG_FIELDS.includes(id) }
  })
  return [...details.filter(({ isLong }) => isLong), ...details.filter(({ isLong }) => !isLong)]
}

/** The answers as a posting stores them, without empty ones. */
export const toPostingValues = (steps: readonly FormStep[], answers: FormAnswers): CustomFieldValueInput[] =>
  steps
    .flatMap(({ fields }) => fields)
    .map((field) => ({
      id: fieldKey(field),
      type: field.type === 'uploadFile' ? 'shortanswer' : field.type,
      comparator: field.defaultComparator,
      customText: field.customText?.trim() ? field.customText : null,
      values: [answerTo(field, answers).trim()],
    }))
    .filter(({ values: [text] }) => text)

const MINUTE = 60_000
const DAY = 24 * 60 * MINUTE
const AGES: [Intl.RelativeTimeFormatUnit, number][] = [
  ['year', 365 * DAY],
  ['month', 30 * DAY],
  ['day', DAY],
  ['hour', 60 * MINUTE],
  ['minute', MINUTE],
]
const relativeTime = new Intl.RelativeTimeFormat('en')

/** The age of a posting: "5 days ago". */
export function postedFromNow(date: Date): string {
  const elapsed = Date.now() - date.getTime()
  const [unit, length] = AGES.find(([, each]) => elapsed >= each) ?? []
  return unit && length ? relativeTime.format(-Math.floor(elapsed / length), unit) : 'just now'
}

export const toAnswers = (values: PostingValues): FormAnswers =>
  Object.fromEntries((values ?? []).map((value) => [value?.id, value?.values?.[0] ?? '']))

/** The texts of a posting, its number of positions and its stored answers. */
export function describePosting(values: CustomFieldValueInput[]) {
  const description = getPostingFieldValue(values, 'jobDescription')
  return {
    texts: { title: getPostingFieldValue(values, 'jobTitle'), body: description, description },
    positions: Number.parseInt(getPostingFieldValue(values, 'numberGoals') ?? '', 10) || 0,
    postingData: { parentUrl: '', manager: 'posting', values } as const,
  }
}

/** The card with the tasks. Only editors and accepted applicants get it from the server. */
export const getTaskCard = ({ aliases }: Pick<Posting, 'aliases'>) => aliases?.find(isAliasItem)?.item ?? undefined

interface PostingContext {
  isLoggedIn: boolean
  isEditor: boolean
  applyStatus?: ApplicationStatus | null
  status?: PostingStatus | null
}

export const canApply = ({ isLoggedIn, isEditor, applyStatus, status }: PostingContext) =>
  isLoggedIn && !isEditor && !applyStatus && status !== 'CLOSED'

/** Tasks are only for editors and accepted applicants. */
export const canWorkOnTasks = ({ isEditor, applyStatus }: Pick<PostingContext, 'isEditor' | 'applyStatus'>) =>
  isEditor || applyStatus === 'ACCEPTED'

/** Whether the page shows more than the header: not to visitors, and not to users who never applied to a posting that is now closed. */
export const showsDetails = (context: PostingContext) =>
  context.isLoggedIn && (context.isEditor || Boolean(context.applyStatus) || canApply(context))

/** The status that an applicant sees. A rejection isn't shown. */
export const APPLY_STATUS_LABELS: Partial<Record<ApplicationStatus, string>> = {
  OPEN: 'Applied',
  ACCEPTED: 'Accepted',
  CANCELLED: 'Cancelled',
}

interface ApplicationStanding {
  label?: string
  actions: [label: string, status: ApplicationStatus][]
}

const RESET: ApplicationStanding['actions'] = [['Reset', 'OPEN']]
const CANCEL: ApplicationStanding['actions'] = [['Cancel Participation', 'CANCELLED']]

/** What the editors of a posting can do with an application. */
export const REVIEW: Record<ApplicationStatus, ApplicationStanding> = {
  OPEN: {
    actions: [
      ['Accept', 'ACCEPTED'],
      ['Reject', 'REJECTED'],
    ],
  },
  ACCEPTED: { label: 'Accepted', actions: RESET },
  REJECTED: { label: 'Rejected', actions: RESET },
  CANCELLED: { label: 'Cancelled', actions: [] },
  CLOSED: { actions: [] },
}

/** What applicants can do with their own application. */
export const OWN_APPLICATION: Record<ApplicationStatus, ApplicationStanding> = {
  OPEN: { actions: CANCEL },
  ACCEPTED: { actions: CANCEL },
  CANCELLED: { actions: [['Re-Apply', 'OPEN']] },
  REJECTED: { actions: [] },
  CLOSED: { actions: [] },
}

const LABELS: Record<PostingType, { application: string; applicant: string; applicants: string; count: [one: string, many: string] }> = {
  JOB: {
    application: 'Job Application',
    applicant: 'Job Applicant',
    applicants: 'Job Applicants',
    count: ['Job Applicant', 'Job Applicants'],
  },
  VOLUNTEER: {
    application: 'Volunteer Application',
    applicant: 'Volunteer Applicant',
    applicants: 'Volunteer Applicants',
    count: ['Applicant', 'Applicants'],
  },
}
export const getLabels = (type: PostingType | null | undefined) => LABELS[type ?? 'VOLUNTEER']
