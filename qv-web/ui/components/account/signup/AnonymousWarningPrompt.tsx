import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { externalHref } from 'qv-core/config/urls'
import { Trans, useTranslation } from 'react-i18next'
import { Button } from '../../../dsc/button/Button'
import { WarningIcon } from '../../../dsc/icons'
import { SmartLink } from '../../../dsc/link/SmartLink'

const DEFAULT =
  'In {{ rootLibrary }} you can also sign up without giving your name. ' +
  '<0>$t(common:imports.qvWeb.ui.components.navigation.slideMenu.privacy_policy, {"defaultValue": "Privacy policy"})</0>'

/** Offers an anonymous account to people in countries where using their real name can be dangerous. */
export function AnonymousWarningPrompt({ onClose }: { onClose(isAnonymous: boolean): void }) {
  const { t } = useTranslation()
  const { privacyPolicy } = getBrandedConfig()
  return (
    <section className="anonymous-warning">
      <WarningIcon size={56} />
      <h2>{t('common:global.nouns.warning', 'Warning')}</h2>
      <p>
        <Trans
          i18nKey="common:global.alerts.anonymous_warning"
          defaults={DEFAULT}
          values={{ rootLibrary: APP_CONFIG.public.copyright }}
          components={[<SmartLink key="policy" to={externalHref(privacyPolicy)} hidden={!privacyPolicy} />]}
        />
      </p>
      <footer>
        <Button onClick={() => onClose(true)}>
          {t('common:imports.qvWeb.ui.components.generic.lightbox.prompts.warning.go_anonymous', 'Sign up without my name')}
        </Button>
        <Button variant="secondary" onClick={() => onClose(false)}>
          {t('common:imports.qvWeb.ui.components.generic.lightbox.prompts.warning.use_identity', 'Use my name')}
        </Button>
      </footer>
    </section>
  )
}
