import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import { getPostingDetails, type PostingValues } from './posting'
import './posting.css'

export const PostingDetails = ({ values }: { values: PostingValues }) => (
  <dl className="posting-details">
    {getPostingDetails(values).map(({ id, title, text, isLong }) => (
      <div key={id} className={isLong ? 'posting-detail-long' : undefined}>
        <dt>{title}</dt>
        <dd>
          <MarkdownText text={text} />
        </dd>
      </div>
    ))}
  </dl>
)
