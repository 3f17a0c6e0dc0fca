import { use, useEffect, useEffectEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { ToastContext } from '../../dsc/toast/ToastProvider'

/** Says when a pasted or dropped text is too long for a field. The browser cuts it off without a word. */
export function useCutTextNotice() {
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const checkLength = useEffectEvent(({ target, inputType, data }: InputEvent) => {
    const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement
    if (!isField || target.maxLength < 0 || !data || !/^insertFrom(Paste|Drop)$/.test(inputType)) return
    const { value, maxLength, selectionStart, selectionEnd } = target
    // Email fields don't tell what is selected.
    const remaining = value.length - ((selectionEnd ?? value.length) - (selectionStart ?? 0))
    // In Windows, a line end has two characters, of which the field keeps one.
    if (remaining + data.replaceAll('\r\n', '\n').trimEnd().length > maxLength)
      showToast(
        t('common:text_cut_off', {
          defaultValue: 'The end of your text is missing: there is room for {{maxLength}} characters.',
          maxLength,
        }),
        null,
        6000,
      )
  })
  useEffect(() => {
    addEventListener('beforeinput', checkLength)
    return () => removeEventListener('beforeinput', checkLength)
  }, [])
}
