import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import '../../../dsc/input/field.css'
import { CARD_VIDEO } from '../../card/cardTypes'
import { useNewPost } from '../useNewPost'
import { useLinkPreview } from './useLinkPreview'

/** Takes the address of a page or a film. */
export function LinkInputForm({ type, text }: { type: string; text: string }) {
  const { t } = useTranslation()
  const { change, types, attachPasted } = useNewPost()
  const { isFetching, hasFailed } = useLinkPreview({ text, isAddress: true, types, attach: attachPasted })
  const placeholder = type === CARD_VIDEO ? t('common:paste_video_link', 'Paste YouTube Link') : t('common:paste_link', 'Paste Link')
  return (
    <>
      <LoaderBar isLoading={isFetching} />
      <input
        // biome-ignore lint/a11y/noAutofocus: somebody has just asked for this field
        autoFocus
        type="url"
        name="Link"
        className="text-field new-post-link"
        maxLength={256}
        placeholder={placeholder}
        aria-label={placeholder}
        value={text}
        onChange={({ target }) => change({ linkField: { type, text: target.value } })}
      />
      {hasFailed && (
        <p className="new-post-link-error" role="alert">
          {t('common:no_postable_link', 'This is no link that can be posted here. Put it right, or empty the field.')}
        </p>
      )}
    </>
  )
}
