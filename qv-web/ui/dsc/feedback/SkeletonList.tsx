import './SkeletonList.css'

/** The shape of posts that are still on their way. */
export const SkeletonList = ({ count = 6 }: { count?: number }) => (
  <div className="skeleton-list-container" aria-hidden="true">
    <div className="skeleton-list">
      {Array.from({ length: count }, (_, index) => (
        <div key={index} className="skeleton-card">
          <div className="skeleton-author">
            <span className="skeleton-shape skeleton-circle" />
            <span className="skeleton-shape" style={{ width: '9em' }} />
          </div>
          <span className="skeleton-shape" />
          <span className="skeleton-shape" />
          <span className="skeleton-shape" style={{ width: '80%' }} />
        </div>
      ))}
    </div>
  </div>
)
