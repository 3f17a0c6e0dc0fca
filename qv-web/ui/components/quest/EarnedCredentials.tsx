import { useTranslation } from 'react-i18next'
import { Avatar } from '../../dsc/image/Avatar'
import { getCredentialImage, useCredentials } from './credentials'
import './EarnedCredentials.css'

/** The current user's credentials for completed quests, shown on their own profile. */
export default function EarnedCredentials() {
  const { t } = useTranslation('common', { keyPrefix: 'quest' })
  const { credentials } = useCredentials()
  if (!credentials?.length) return null
  return (
    <section className="earned-credentials">
      <h2>{t('earned', 'Earned')}</h2>
      <ul>
        {credentials.map(({ credentialSubject }, index) => {
          const name = credentialSubject?.['schema:hasCredential']?.name
          return (
            <li key={index}>
              <Avatar name={name} picture={getCredentialImage(credentialSubject)} size={56} />
              {name}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
