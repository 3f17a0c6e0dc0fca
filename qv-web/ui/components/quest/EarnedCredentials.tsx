import { useTranslation } from 'react-i18next'
import { Picture } from '../../dsc/image/Picture'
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
        {credentials.map(({ credentialSubject }, index) => (
          <li key={index}>
            <Picture url={getCredentialImage(credentialSubject)} resolutions={[64, 128]} maxWidth={64} disableLink />
            {credentialSubject?.['schema:hasCredential']?.name}
          </li>
        ))}
      </ul>
    </section>
  )
}
