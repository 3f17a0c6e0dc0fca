import { useTranslation } from 'react-i18next'
import { Button } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { FilterIcon, RefreshIcon } from '../../dsc/icons'
import './NewsfeedHeader.css'

interface NewsfeedHeaderProps {
  title: string
  /** The current feed. A click switches to the other one. */
  filterValue: string
  toggleFilter(): void
  loading: boolean
  refetch(): void
}

export function NewsfeedHeader({ title, filterValue, toggleFilter, loading, refetch }: NewsfeedHeaderProps) {
  const { t } = useTranslation()
  return (
    <header className="newsfeed-header">
      <IconButton
        size="small"
        className={`newsfeed-refresh ${loading ? 'rotate' : ''}`.trimEnd()}
        label={t('common:refresh', 'Refresh')}
        onClick={refetch}
      >
        <RefreshIcon size={18} />
      </IconButton>
      <h2>{title}</h2>
      <Button variant="quiet" className="newsfeed-filter" icon={<FilterIcon size={16} />} onClick={toggleFilter}>
        {filterValue}
      </Button>
    </header>
  )
}
