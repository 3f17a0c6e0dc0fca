import type { SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import { useLocation, useNavigate } from 'react-router'
import { CourseTab, getActiveLevel, isCourseTab } from '../../components/quest/courseLevels'
import { getSingleParam } from '../../components/quest/useGoBack'

export interface CoursePosition {
  tab: CourseTab
  /** 0 is the overview, then come the levels. */
  page: number
  survey?: SurveyPhase
}

/** Where somebody is in a course. It stands in the address, so that the browser's way back leads through it. */
export function useCoursePosition<Level>(levels: readonly Level[]) {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const tab = getSingleParam('tab', search)
  const page = getSingleParam('page', search)

  /** An address within the course; what it doesn't name stays as it is. */
  function pathTo(changes: Partial<CoursePosition>) {
    const query = new URLSearchParams(search)
    for (const [name, value] of Object.entries(changes)) query.set(name, String(value))
    return { pathname, search: query.toString() }
  }
  return {
    tab: isCourseTab(tab) ? tab : CourseTab.Activity,
    page: Number(page) || 0,
    survey: getSingleParam('survey', search),
    ...getActiveLevel(page || undefined, levels),
    pathTo,
    goTo: (changes: Partial<CoursePosition>, replace = false) => navigate(pathTo(changes), { replace }),
  }
}
