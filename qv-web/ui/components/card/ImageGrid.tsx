import { useTranslation } from 'react-i18next'
import { PlusIcon } from '../../dsc/icons'
import { Picture } from '../../dsc/image/Picture'
import './ImageGrid.css'

interface Image {
  url: string
}

interface ImageGridProps {
  images: readonly Image[]
  /** In display order. */
  imagesSelected: readonly Image[]
  handleImgToggle(image: Image): void
  handleOpeningPicker(): void
}

/** Selects and orders the pictures of a post. */
export function ImageGrid({ images, imagesSelected, handleImgToggle, handleOpeningPicker }: ImageGridProps) {
  const { t } = useTranslation()
  return (
    <div className="image-grid">
      {images.map((image, index) => {
        const position = imagesSelected.findIndex(({ url }) => url === image.url) + 1
        return (
          <button
            key={image.url}
            type="button"
            aria-label={t('common:picture_number', 'Picture {{number}}', { number: index + 1 })}
            aria-pressed={position > 0}
            onClick={() => handleImgToggle(image)}
          >
            <Picture url={image.url} disableLink>
              {position > 0 && <span className="image-grid-place">{position}</span>}
            </Picture>
          </button>
        )
      })}
      {images.length > 0 && (
        <button type="button" className="image-grid-more" aria-label={t('common:upload_more', 'Upload more')} onClick={handleOpeningPicker}>
          <PlusIcon size={28} />
        </button>
      )}
    </div>
  )
}
