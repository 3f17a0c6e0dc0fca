import { useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import '../../../dsc/overlay/ConfirmationDialog.css'
import { useModal } from '../../../dsc/overlay/useModal'
import './InvitationReport.css'

export interface Invited {
  invited: number
  /** How many were members already. */
  members: number
  /** Lines without a valid address. */
  notUnderstood: readonly string[]
}

/** The result of inviting people from a file. */
export function InvitationReport({ invited, members, notUnderstood }: Invited) {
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
      {notUnderstood.length > 0 && (
        <>
          <p>{t('not_understood', 'No email address was found in these lines:')}</p>
          <ul>
            {notUnderstood.map((line, index) => (
              <li key={index} dir="auto">
                {line}
              </li>
            ))}
          </ul>
        </>
      )}
      <div className="confirmation-buttons">
        <Button onClick={closeModal}>{t('ok', 'Ok')}</Button>
      </div>
    </div>
  )
}
