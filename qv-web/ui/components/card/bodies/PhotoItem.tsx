import { isWebUrl } from 'qv-core/config/urls'
import { useTranslation } from 'react-i18next'
import { Picture } from '../../../dsc/image/Picture'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { ConditionalWrapper } from '../../../dsc/pager/ConditionalWrapper'
import { isStoredFile } from '../fileUrls'
import { getAspectRatio, rememberAspectRatio } from './aspectRatios'
import { ErrorPhotoItem } from './ErrorPhotoItem'
import { ImageSlider } from './ImageSlider'
import type { MediaItemProps } from './MediaCardBody'

/** One picture, or a carousel of several. */
export function PhotoItem({ card, maxWidth, onLoad }: MediaItemProps) {
  const { t } = useTranslation()
  const { aliases, links, media, title } = card
  const slides = (aliases ?? []).flatMap((alias) => ('url' in alias && alias.url ? [{ url: alias.url }] : []))
  if (slides.length > 1) return <ImageSlider images={slides} onLoad={onLoad} />
  const url = slides[0]?.url ?? media?.thumb
  if (!url) return <ErrorPhotoItem />
  const hasExternalLink = isWebUrl(links?.source) && !isStoredFile(links.source)
  return (
    <section
      className="mc-media-item photoitem"
      style={{ aspectRatio: getAspectRatio(url) }}
      onLoadCapture={(event) => rememberAspectRatio(event, url)}
    >
      <ConditionalWrapper condition={hasExternalLink} Wrapper={SmartLink} to={links?.source}>
        <Picture
          url={url}
          alt={title || t('common:picture', 'Picture')}
          maxWidth={maxWidth}
          disableLink={hasExternalLink}
          onLoad={onLoad}
        />
      </ConditionalWrapper>
    </section>
  )
}
