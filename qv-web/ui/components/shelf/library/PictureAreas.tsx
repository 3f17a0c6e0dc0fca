import { useTranslation } from 'react-i18next'
import { ImageIcon } from '../../../dsc/icons'
import { Picture } from '../../../dsc/image/Picture'
import { ImageDropZoneUploader } from '../../../dsc/upload/ImageDropZoneUploader'
import type { Text } from '../../editing/EditFields'
import { useCardValues } from '../../editing/useCardValues'
import './PictureAreas.css'

interface PictureArea {
  field: 'mediaLogoLight' | 'mediaLogoDark' | 'mediaFavicon' | 'mediaWebclip'
  caption: Text
  variant: 'dark' | 'light' | 'square'
}

/** Pictures shown in full, each on the background that it is made for. Clicking one or dropping a file on it replaces it. */
export function PictureAreas({ areas }: { areas: readonly PictureArea[] }) {
  const { t } = useTranslation()
  const { state, handleUpdateState, getFeatureConstraintsForField } = useCardValues()
  return (
    <div className="picture-areas">
      {areas.map(({ field, caption, variant }) => (
        <figure key={field}>
          <div className={`picture-area ${variant}`}>
            {state[field] ? <Picture url={state[field]} alt={caption(t)} disableLink maxWidth={300} /> : <ImageIcon size={32} />}
            {getFeatureConstraintsForField(field) && (
              <ImageDropZoneUploader editScreen target={field} handleUpdateState={handleUpdateState} />
            )}
          </div>
          <figcaption>{caption(t)}</figcaption>
        </figure>
      ))}
    </div>
  )
}
