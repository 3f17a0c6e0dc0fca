import type { ContentCard } from '../card/contentCard'

export type Course = ContentCard
export type CourseLevel = NonNullable<NonNullable<NonNullable<ContentCard['courseItems']>['levels']>[number]>
export type CourseStep = NonNullable<CourseLevel['steps']>[number]

/** Minimum and maximum. Null means no limit. */
type Range = readonly (number | null | undefined)[]

export const CourseTab = { Activity: 'activity', Materials: 'materials', Level: 'level', Survey: 'survey' } as const
export type CourseTab = (typeof CourseTab)[keyof typeof CourseTab]

export const isCourseTab = (value: unknown): value is CourseTab => Object.values<unknown>(CourseTab).includes(value)

/** The level for a page number in the URL, starting at 1. Page 0 is the course's overview. By default, the first level. */
export function getActiveLevel<Level>(page: string | null | undefined, levels: readonly Level[]) {
  const activeLevelIndex = typeof page === 'string' ? Number(page) - 1 : 0
  return { activeLevelIndex, activeLevel: activeLevelIndex >= 0 && (levels[activeLevelIndex] ?? false) }
}

export const formatAgeRange = ([min, max]: Range) => ((max ?? null) === null ? `${min ?? 0}+` : `${min ?? 0}-${max}`)

export function formatDuration([min, max]: Range) {
  if ((max ?? null) === null) return `${min ?? 0}+`
  return min ? `${min}-${max}` : `Under ${max}`
}

/** Splits steps into pages. A step with `fullPage` gets a page of its own, and `pageBreak` ends the page after the step. */
export function paginateSteps<Step extends { fullPage?: boolean | null; pageBreak?: boolean | null }>(steps: readonly Step[]): Step[][] {
  const pages: Step[][] = [[]]
  for (const [index, step] of steps.entries()) {
    if (step.fullPage && pages.at(-1)!.length > 0) pages.push([])
    pages.at(-1)!.push(step)
    if ((step.fullPage || step.pageBreak) && index < steps.length - 1) pages.push([])
  }
  return pages
}

/** The index starts at 0, and the current level at 1. */
export const isLevelCompleted = (index: number, state: { level?: number | null } | null | undefined) => index + 1 < (state?.level ?? 0)
