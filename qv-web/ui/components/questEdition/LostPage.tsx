import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { ButtonLink } from '../../dsc/button/Button'
import { SkyPage } from './SkyPage'

/** For an address without a page. */
export default function LostPage() {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <SkyPage>
      <h1>{t('declaration', "Something isn't right here")}</h1>
      <p>{t('not_found.declaration', 'We could not find what you were looking for.')}</p>
      <ButtonLink to={getRootRedirects().root_redirect_loggedin}>{t('not_found.btn_title', 'Go to the start page')}</ButtonLink>
    </SkyPage>
  )
}
