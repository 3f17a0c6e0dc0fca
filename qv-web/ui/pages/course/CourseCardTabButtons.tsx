import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { CourseTab } from '../../components/quest/courseLevels'
import { CloseIcon } from '../../dsc/icons'
import type { useCoursePosition } from './useCoursePosition'

interface CourseCardTabButtonsProps extends Pick<ReturnType<typeof useCoursePosition>, 'tab' | 'pathTo'> {
  goBack(): void
}

export function CourseCardTabButtons({ tab, pathTo, goBack }: CourseCardTabButtonsProps) {
  const { t } = useTranslation()
  const link = (to: CourseTab, side: string, label: string) => (
    <Link
      to={pathTo({ tab: to })}
      className={`tab ${side} ${tab === to ? 'active' : ''}`.trimEnd()}
      aria-current={tab === to ? 'page' : undefined}
    >
      {label}
    </Link>
  )
  return (
    <nav className="course-card-tab-buttons">
      {link(CourseTab.Activity, 'left', 'Activity')}
      <button type="button" className="x" aria-label={t('common:close', 'Close')} onClick={goBack}>
        <CloseIcon strokeWidth={3} />
      </button>
      {link(CourseTab.Materials, 'right', 'Materials')}
    </nav>
  )
}
