import { useCurrentUser } from 'qv-core/client/currentUser'
import { useUpdateUserMutation } from 'qv-core/graphql/user/generated/mutations'
import { usageMetrics } from 'qv-core/services/metrics'
import { use } from 'react'
import { useTranslation } from 'react-i18next'
import { MobileQuickSelectMenu } from '../../../dsc/menu/MobileQuickSelectMenu'
import { useModal } from '../../../dsc/overlay/useModal'
import { ToastContext } from '../../../dsc/toast/ToastProvider'
import { isSupportedLanguage, LANGUAGE_NAMES, offeredLanguages } from '../../generic/languages'

/** Shows the language in the user's profile. Another choice applies at once and is saved there. */
export function LanguagePicker() {
  const { t, i18n } = useTranslation()
  const { currentUser } = useCurrentUser()
  const [updateUser] = useUpdateUserMutation()
  const { newModal } = useModal()
  const { showToast } = use(ToastContext)
  const currentLanguage = currentUser?.profile?.language || '-none-'
  const nameOf = (code: string) => t(`common:languages.names.${code}`, LANGUAGE_NAMES[code])

  const offered = offeredLanguages()
  if (offered.length === 0) return null

  async function choose(language: string) {
    if (!currentUser || !isSupportedLanguage(language)) return
    i18n.changeLanguage(language)
    try {
      await updateUser({ variables: { _id: currentUser._id, language } })
    } catch {
      showToast(t('common:language_not_saved', 'The language could not be saved. It applies until you reload the page.'), null, 6000)
    }
  }
  function open() {
    usageMetrics.publishCount('side-menu-open-select-language-modal', 1)
    const menuList = offered.map((code) => ({
      id: code,
      title: nameOf(code),
      selected: code === currentLanguage,
      onClick: () => choose(code),
    }))
    newModal(<MobileQuickSelectMenu metricName="selected-language" menuList={menuList} />, { className: 'no-min-height' })
  }
  return (
    <button type="button" className="language-picker" onClick={open}>
      {nameOf(currentLanguage)} ▾
    </button>
  )
}
