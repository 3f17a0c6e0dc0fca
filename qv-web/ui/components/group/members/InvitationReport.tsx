import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import '../../../dsc/overlay/ConfirmationDialog.css'
import { useModal } from '../../../dsc/overlay/useModal'
import './InvitationReport.css'

export interface Invited {
  invited: number
  /** How many were members already. */
  members: number
  /** The email addresses of people who weren't invited, because they were removed from the group earlier. */
  removed: readonly string[]
  /** Lines with an invalid address, or without any. */
  notUnderstood: readonly string[]
}

/** The result of inviting several people. */
export function InvitationReport({ invited, members, removed, notUnderstood }: Invited) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.group.invitationReport' })
  const { closeModal } = useModal()
  return (
    <div role="alert" className="confirmation invitation-report">
      <strong>
        {t('invited', {
          count: invited,
          defaultValue_one: 'One person has been invited.',
          defaultValue: '{{count}} people have been invited.',
        })}
      </strong>
      {members > 0 && (
        <p>
          {t('members', {
            count: members,
            defaultValue_one: 'One is already a member.',
            defaultValue: '{{count}} are already members.',
          })}
        </p>
      )}
      {removed.length > 0 && (
        <Lines
          explanation={t(
            'removed',
            'These people were removed from the group and have not been invited. You can still invite each of them alone:',
          )}
          lines={removed}
        />
      )}
      {notUnderstood.length > 0 && (
        <Lines explanation={t('not_understood', 'These lines have an invalid email address, or none:')} lines={notUnderstood} />
      )}
      <div className="confirmation-buttons">
        <Button onClick={closeModal}>{t('ok', 'Ok')}</Button>
      </div>
    </div>
  )
}

function Lines({ explanation, lines }: { explanation: string; lines: readonly string[] }) {
  return (
    <>
      <p>{explanation}</p>
      <ul>
        {lines.map((line, index) => (
          <li key={index} dir="auto">
            {line}
          </li>
        ))}
      </ul>
    </>
  )
}
