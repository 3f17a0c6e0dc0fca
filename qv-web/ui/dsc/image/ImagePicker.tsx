import {
  type FoundImage,
  IMAGE_SEARCH_REFERRAL,
  IMAGE_SEARCH_SITE,
  isImageSearchExternal,
  trackDownload,
} from 'qv-core/services/images/imageSearch'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Button } from '../button/Button'
import { SearchOverlayInput } from '../input/SearchOverlayInput'
import { useModal } from '../overlay/useModal'
import { SearchLoader } from '../select/SearchLoader'
import { getImageUploadStatusText, type ImageUploadState } from '../upload/imageUploadState'
import { useImageUpload } from '../upload/useImageUpload'
import { getDefaultCoverImages } from './defaultImages'
import './ImagePicker.css'
import { ImageTile } from './ImageTile'
import { useImageSearch } from './useImageSearch'

/** Lets the user upload a picture, or choose a default cover or a photo from a search. Used in a modal, which closes after the choice. */
export function ImagePicker({ onImageSelect }: { onImageSelect(url: string): void }) {
  const { t } = useTranslation()
  const { closeModal } = useModal()
  const [text, setText] = useState('')
  const [upload, setUpload] = useState<ImageUploadState>({ image: '/images/upload-image-placeholder.svg' })
  const { images, isSearching } = useImageSearch(text)

  function choose(url: string) {
    closeModal()
    onImageSelect(url)
  }
  function chooseFound(image: FoundImage) {
    trackDownload(image)
    choose(image.url)
  }
  const chooseFile = useImageUpload(setUpload, choose)

  const selectImage = t('common:imports.qvWeb.ui.components.content.imagePicker.select_image', 'Select Image')
  const tile = {
    ariaLabel: selectImage,
    imageBeingUploaded: upload.loading !== undefined,
    loadingText: getImageUploadStatusText(upload, t),
  }
  const hasNoResults = text !== '' && images?.length === 0

  return (
    <section className="image-picker-wrapper">
      <header className="image-picker-header">
        <h2 className="image-picker-title">{selectImage}</h2>
        <Button variant="quiet" className="image-picker-cancel mobile-only" onClick={closeModal}>
          {t('common:global.verbs.cancel', 'Cancel')}
        </Button>
        <SearchOverlayInput
          placeholder={t('common:imports.qvWeb.ui.components.content.imagePicker.search', 'Search...')}
          value={text}
          onChange={setText}
        />
      </header>
      <section className="image-list-section">
        {isImageSearchExternal() && (
          <p className="unsplash-attribution">
            {t('common:imports.qvWeb.ui.components.content.imagePicker.photos_by', 'Photos by')}{' '}
            <a href={IMAGE_SEARCH_SITE + IMAGE_SEARCH_REFERRAL} target="_blank" rel="noreferrer">
              Unsplash
            </a>
          </p>
        )}
        <div className="image-list">
          {text === '' && (
            <>
              <ImageTile
                {...tile}
                ariaLabel={t('common:imports.qvWeb.ui.components.content.imagePicker.upload_new_image', 'Upload New Image')}
                imageUrl={upload.image}
                isUploadImage
                onClick={chooseFile}
              />
              {getDefaultCoverImages().map((url) => (
                <ImageTile key={url} {...tile} imageUrl={url} onClick={() => choose(url)} />
              ))}
            </>
          )}
          {images?.map((image) => (
            <ImageTile
              key={image.url}
              {...tile}
              imageUrl={image.url}
              attributionLink={image.attributionLink}
              attributionName={image.attributionName}
              onClick={() => chooseFound(image)}
            />
          ))}
        </div>
        <SearchLoader
          loading={isSearching}
          areResults={text === '' || Boolean(images?.length)}
          emptyResults={hasNoResults}
          emptyState={hasNoResults}
          size={160}
          customEmptyState={<img src="/images/no-results.svg" alt="No Results" className="zero-state-img" />}
        />
      </section>
    </section>
  )
}
