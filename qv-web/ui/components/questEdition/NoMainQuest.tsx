import { useCurrentUser } from 'qv-core/client/currentUser'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useTranslation } from 'react-i18next'
import { SkyPage } from './SkyPage'

/** This edition starts with its main quest. This page is shown until an admin has created it. */
export function NoMainQuest() {
  const { t } = useTranslation('common', { keyPrefix: 'quest' })
  const { currentUser } = useCurrentUser()
  return (
    <SkyPage>
      <h1>{t('no_main_quest', 'The first quest is still being made')}</h1>
      <p>
        {currentUser?.isUserSuperAdmin
          ? t('make_main_quest', {
              defaultValue:
                'This site starts with the quest "{{address}}", which doesn\'t exist yet. You can create it in the main edition of your community: post a "Rainbow road" with the title "{{address}}" in a channel that everyone can read. You can change the title afterwards.',
              address: APP_CONFIG.public.main_quest_url,
            })
          : t('come_back', 'Please come back soon.')}
      </p>
    </SkyPage>
  )
}
