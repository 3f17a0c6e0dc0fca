import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { ButtonLink } from '../../dsc/button/Button'
import { SkyPage } from './SkyPage'

/** For unknown URLs and missing records. Leads back to `returnTo` if there is one. */
export default function QuestNotFoundPage({ returnTo }: { returnTo?: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  return (
    <SkyPage>
      <h1>{t('declaration', "Something isn't right here")}</h1>
      <p>{t('not_found.declaration', 'We could not find what you were looking for.')}</p>
      <ButtonLink to={returnTo ?? getRootRedirects().root_redirect_loggedin}>
        {returnTo ? t('not_found.go_back', 'Go back') : t('not_found.btn_title', 'Go to the start page')}
      </ButtonLink>
    </SkyPage>
  )
}
