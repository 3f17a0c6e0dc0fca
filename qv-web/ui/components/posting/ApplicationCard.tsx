import { useUpdateApplicationStatusMutation } from 'qv-core/graphql/card/generated/mutations'
import type { GetApplicationsFromPostingQuery } from 'qv-core/graphql/card/generated/queries'
import type { ApplicationStatus } from 'qv-core/graphql/generated/schemaTypes'
import { Button } from '../../dsc/button/Button'
import { ChatIcon, DocumentIcon } from '../../dsc/icons'
import { SmartLink } from '../../dsc/link/SmartLink'
import { Row, RowLink } from '../../dsc/list/Row'
import { useAction } from '../generic/useAction'
import { useDrawer } from '../sidebar/useDrawer'
import { useMessagePerson } from '../social/useCreateNewMessage'
import { getPostingFieldValue, OWN_APPLICATION, REVIEW } from './posting'
import './posting.css'

export type Application = NonNullable<GetApplicationsFromPostingQuery['getApplicationsFromPosting']>[number]

interface ApplicationCardProps {
  application: Application
  /** The viewer is the applicant. */
  isOwn?: boolean
}

/** An application with its answers, and what the viewer can do with it. */
export function ApplicationCard({ application, isOwn = false }: ApplicationCardProps) {
  const { closeDrawer } = useDrawer()
  const { messagePerson, loading } = useMessagePerson()
  const [updateStatus] = useUpdateApplicationStatusMutation()
  const [change, { isRunning }] = useAction((status: ApplicationStatus) => updateStatus({ variables: { appId: application._id, status } }))
  const { user, status, data } = application
  const find = (id: string) => getPostingFieldValue(data?.values, id)
  const resume = find('applicantResume')
  const { label, actions } = (isOwn ? OWN_APPLICATION : REVIEW)[status ?? 'CLOSED']
  if (!user) return null

  function message() {
    closeDrawer()
    messagePerson(user!)
  }
  return (
    <li className="application-card">
      <Row avatar={{ name: user.profile?.full_name, picture: user.profile?.picture }}>
        <RowLink to={`/u/${user._id}`} onClick={closeDrawer}>
          {user.profile?.full_name} {user.accountStatus === 'inactive' && <small>Deactivated</small>}
        </RowLink>
        <p>{find('applicantLocation')}</p>
      </Row>
      <p dir="auto">{find('applicantMessage')}</p>
      <div>
        {resume && (
          <SmartLink to={resume} title="View resume/CV" className="button button-quiet button-small">
            <DocumentIcon size={16} /> Resume/CV
          </SmartLink>
        )}
        {!isOwn && (
          <Button variant="quiet" size="small" icon={<ChatIcon size={16} />} loading={loading} onClick={message}>
            Message User
          </Button>
        )}
      </div>
      <footer>
        {label && <span title="Your application status">{label}</span>}
        {actions.map(([name, next], index) => (
          <Button
            key={next}
            size="small"
            variant={index === 0 && next === 'ACCEPTED' ? 'primary' : 'secondary'}
            loading={isRunning}
            onClick={() => change(next)}
          >
            {name}
          </Button>
        ))}
      </footer>
    </li>
  )
}
