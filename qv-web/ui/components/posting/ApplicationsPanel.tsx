import { useCurrentUser } from 'qv-core/client/currentUser'
import { useGetApplicationsFromPostingQuery } from 'qv-core/graphql/card/generated/queries'
import { LoadFailure } from '../../dsc/feedback/LoadFailure'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { ApplicationCard } from './ApplicationCard'
import './posting.css'
import type { ApplicationsOptions } from './screens'

interface ApplicationsPanelProps {
  options: ApplicationsOptions
  isOwn?: boolean
}

function ApplicationsPanel({ options, isOwn = false }: ApplicationsPanelProps) {
  const { currentUser } = useCurrentUser()
  const { data, error, refetch } = useGetApplicationsFromPostingQuery({ variables: { postingUrl: options.postingCardUrl } })
  const applications = data?.getApplicationsFromPosting?.filter(({ user }) => !isOwn || user?._id === currentUser?._id)
  return (
    <section className="applications-panel">
      <p>
        <strong>
          {isOwn ? 'Showing application for' : 'Showing applications for'} {options.jobTitle}
        </strong>
      </p>
      {!data && (error ? <LoadFailure error={error} retry={refetch} /> : <LoadingIndicator />)}
      {applications?.length === 0 && <p>{isOwn ? 'No application available.' : 'No applicants at this time.'}</p>}
      <ul>
        {applications?.map((application) => (
          <ApplicationCard key={application._id} application={application} isOwn={isOwn} />
        ))}
      </ul>
    </section>
  )
}

type PanelProps = Pick<ApplicationsPanelProps, 'options'>

/** All applications, for the editors of the posting, who accept or reject them. */
export const ApplicantsPanel = ({ options }: PanelProps) => <ApplicationsPanel options={options} />
export const MyApplicationPanel = ({ options }: PanelProps) => <ApplicationsPanel options={options} isOwn />
