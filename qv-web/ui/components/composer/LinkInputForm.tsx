import { useTranslation } from 'react-i18next'
import '../../dsc/input/field.css'
import { CARD_VIDEO } from '../card/cardTypes'
import { useNewPost } from './useNewPost'

/** Takes the address of a page or a film. */
export function LinkInputForm() {
  const { t } = useTranslation()
  const { state, change } = useNewPost()
  const { type = '', text = '' } = state.linkField ?? {}
  const placeholder = type === CARD_VIDEO ? t('common:paste_video_link', 'Paste YouTube Link') : t('common:paste_link', 'Paste Link')
  return (
    <input
      // biome-ignore lint/a11y/noAutofocus: somebody has just asked for this field
      autoFocus
      key={type}
      type="url"
      name="Link"
      className="text-field new-post-link"
      maxLength={256}
      placeholder={placeholder}
      aria-label={placeholder}
      value={text}
      onChange={({ target }) => change({ linkField: { type, text: target.value } })}
    />
  )
}
