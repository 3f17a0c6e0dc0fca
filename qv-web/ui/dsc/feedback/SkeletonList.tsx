import './SkeletonList.css'

const Card = () => (
  <div className="skeleton-card">
    <Row />
    <span className="skeleton-shape" />
    <span className="skeleton-shape" />
    <span className="skeleton-shape" style={{ width: '80%' }} />
  </div>
)

const Row = () => (
  <div className="skeleton-row">
    <span className="skeleton-shape skeleton-circle" />
    <span className="skeleton-shape" style={{ width: '9em' }} />
  </div>
)

const Line = () => <span className="skeleton-shape skeleton-line" />

/** Posts on a page, rows within existing content, or a single line. */
const SHAPES = { cards: { Shape: Card, defaultCount: 6 }, rows: { Shape: Row, defaultCount: 3 }, line: { Shape: Line, defaultCount: 1 } }

export interface SkeletonProps {
  shape?: keyof typeof SHAPES
  count?: number
}

/** A skeleton of content that is still loading. */
export function SkeletonList({ shape = 'cards', count }: SkeletonProps) {
  const { Shape, defaultCount } = SHAPES[shape]
  return (
    <div className={`skeleton-list skeleton-${shape}`} aria-hidden="true">
      {Array.from({ length: count ?? defaultCount }, (_, index) => (
        <Shape key={index} />
      ))}
    </div>
  )
}
