import type { PostingStatus } from 'qv-core/graphql/generated/schemaTypes'
import { ClockIcon } from '../../dsc/icons'
import { SmartLink } from '../../dsc/link/SmartLink'
import { TimeAgo } from '../../dsc/time/TimeAgo'
import { CardTitle } from '../card/CardTitle'
import './posting.css'
import { getPostingFieldValue, type PostingValues, postedFromNow } from './posting'

interface PostingAboutProps {
  values: PostingValues
  title?: string | null
  /** Overrides the posting's own value. */
  salary?: string | null
  postDate?: string | null
  status?: PostingStatus | null
}

/** The header of a posting: position, employer, location and pay. */
export function PostingAbout({ values, title, salary, postDate, status }: PostingAboutProps) {
  const find = (id: string) => getPostingFieldValue(values, id)
  const image = find('postingImage')
  const compensation = salary ?? find('jobSalary')
  const [location, requirement] = [find('jobLocation'), find('jobLocationRequirement')]
  return (
    <div className="posting-heading">
      {image && <img src={image} alt="" />}
      <div>
        <CardTitle>{title ?? find('jobTitle')}</CardTitle>
        <p>
          by <SmartLink to={find('employerWebsite')}>{find('employerName')}</SmartLink>
        </p>
        {compensation && <strong title="Compensation">{compensation}</strong>}
        <p>{[location, requirement].filter(Boolean).join(' • ')}</p>
        {postDate && (
          <p className="posting-date">
            <ClockIcon size={16} /> <TimeAgo date={postDate} format={postedFromNow} />
            {status === 'CLOSED' && ' • Closed'}
          </p>
        )}
      </div>
    </div>
  )
}
