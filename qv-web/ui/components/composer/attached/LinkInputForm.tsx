import { useTranslation } from 'react-i18next'
import { LoaderBar } from '../../../dsc/feedback/LoaderBar'
import { TextField } from '../../../dsc/input/TextField'
import { CARD_VIDEO } from '../../card/cardTypes'
import { useNewPost } from '../useNewPost'
import { useLinkPreview } from './useLinkPreview'

/** The input for the URL of a page or video. */
export function LinkInputForm({ type, text }: { type: string; text: string }) {
  const { t } = useTranslation()
  const { change, types, attachPasted } = useNewPost()
  const { isFetching, hasFailed } = useLinkPreview({ text, isUrl: true, types, attach: attachPasted })
  return (
    <>
      <LoaderBar isLoading={isFetching} />
      <div className="new-post-link">
        <TextField
          autoFocus
          type="url"
          name="Link"
          placeholder={type === CARD_VIDEO ? t('common:paste_video_link', 'Paste YouTube Link') : t('common:paste_link', 'Paste Link')}
          value={text}
          onChange={(written) => change({ linkField: { type, text: written } })}
        />
      </div>
      {hasFailed && (
        <p className="new-post-link-error" role="alert">
          {t('common:no_postable_link', "This link can't be posted here. Correct it, or clear the field.")}
        </p>
      )}
    </>
  )
}
