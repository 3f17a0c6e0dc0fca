import { logger } from 'qv-core/services/logger'
import { useContext } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../toast/ToastProvider'

const log = logger('dsc/input/useCopyToClipboard')

/** Copies a text and confirms it in a toast. */
export function useCopyToClipboard() {
  const { t } = useTranslation()
  const { showToast } = useContext(ToastContext)
  return async function copyToClipboard(text: string, message = t('common:copied_to_clipboard', 'Copied to clipboard')) {
    try {
      await navigator.clipboard.writeText(text)
      showToast(message, null, 3000)
    } catch (error) {
      log.warn(error)
      showToast(t('common:copy_failed', 'The text could not be copied.'), null, 5000)
    }
  }
}
