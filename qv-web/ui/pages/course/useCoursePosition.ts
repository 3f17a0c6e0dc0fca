import type { SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import { useLocation, useNavigate } from 'react-router'
import { CourseTab, getActiveLevel, isCourseTab } from '../../components/quest/courseLevels'
import { getSingleParam } from '../../components/quest/useGoBack'

export interface CoursePosition {
  tab: CourseTab
  /** 0 is the overview, followed by the levels. */
  page: number
  survey?: SurveyPhase
}

/** The user's position in a course. It is part of the URL, so that the back button works within the course. */
export function useCoursePosition<Level>(levels: readonly Level[]) {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  const tab = getSingleParam('tab', search)
  const page = getSingleParam('page', search)

  /** A path within the course. Parameters that aren't given stay the same. */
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
