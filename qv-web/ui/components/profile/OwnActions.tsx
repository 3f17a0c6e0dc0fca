import { useTranslation } from 'react-i18next'
import { PencilIcon, PreferencesIcon } from '../../dsc/icons'
import { SIDEBAR_OPTIMIZE } from '../../dsc/sidebar/sidebarTypes'
import { HeaderButton } from '../group/header/HeaderButton'
import { useDrawer } from '../sidebar/useDrawer'

/** Actions on the user's own profile. */
export function OwnActions({ edit }: { edit(): void }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.profile.profileHeader' })
  const { openDrawer } = useDrawer()
  return (
    <>
      <HeaderButton isMain icon={<PencilIcon />} onClick={edit}>
        {t('edit', 'Edit profile')}
      </HeaderButton>
      <HeaderButton icon={<PreferencesIcon />} onClick={() => openDrawer(SIDEBAR_OPTIMIZE)}>
        {t('optimize', 'Optimize')}
      </HeaderButton>
    </>
  )
}
