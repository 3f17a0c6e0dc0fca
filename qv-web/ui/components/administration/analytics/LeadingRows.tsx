import { MoreIcon } from '../../../dsc/icons'
import { type EngagementRow, getBar } from './engagementJob'
import { RowPicture } from './RowPicture'

const MAX_ROWS = 4

/** The top entries as a small bar chart. */
export function LeadingRows({ rows, isCompared }: { rows: EngagementRow[]; isCompared: boolean }) {
  if (rows.length < 2) return <span className="leading-rows" />
  const maxCount = Math.max(...rows.map(({ count }) => count ?? 0))
  return (
    <span className="leading-rows" aria-hidden="true">
      {rows.slice(0, MAX_ROWS).map((row) => (
        <span key={row._id} className="leading-row">
          <RowPicture row={row} size={32} />
          {isCompared && <span className="leading-row-bar" style={{ height: `${getBar(row.count ?? 0, maxCount).width * 0.6}%` }} />}
        </span>
      ))}
      <span className="leading-row leading-rows-more">
        <MoreIcon size={18} />
      </span>
    </span>
  )
}
