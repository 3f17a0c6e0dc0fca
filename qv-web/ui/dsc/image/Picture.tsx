import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { FileMetadata } from 'qv-core/services/files/fileMetadata'
import { getImageMetadata } from 'qv-core/services/images/imageMetadata'
import {
  changeImageQuality,
  DEFAULT_SRCSET_WIDTHS,
  fixImageUrl,
  generateImageSrcSet,
  getImageProvider,
  resizeAndChangeImageQuality,
} from 'qv-core/services/images/imageUrls'
import { once } from 'qv-core/utilities/once'
import { type CSSProperties, type ReactNode, type SyntheticEvent, useEffect, useState } from 'react'
import { SPINNER_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'
import { SmartLink } from '../link/SmartLink'
import { ConditionalWrapper } from '../pager/ConditionalWrapper'
import './Picture.css'

interface PictureProps {
  url?: string | null
  onLoad?(event: SyntheticEvent): void
  alt?: string
  className?: string
  /** For the link around the picture. */
  style?: CSSProperties
  /** The widths that are offered to the browser, in px. */
  resolutions?: readonly number[]
  disableLink?: boolean
  /** The picture's maximum width in px. The spinner is smaller. */
  maxWidth?: number
  /** Shown on top of the picture. */
  children?: ReactNode
}

const getFallbackPicture = once(() => getBrandedConfig().theme?.coffeeBackground?.replace(/url\(|["')]/g, '') ?? '/images/coffee.svg')

/** A stored picture: first a small blurred preview, then the size that fits. */
export function Picture({ url, ...props }: PictureProps) {
  // Another URL resets the state.
  return <PictureOf key={url ?? ''} url={url ?? ''} {...props} />
}

function PictureOf(props: PictureProps & { url: string }) {
  const { url, onLoad, alt = '', className = '', disableLink = false, maxWidth = 400, children } = props
  const [error, setError] = useState<'BAD_URL' | 'TIMEOUT'>()
  const [isPreviewLoaded, setIsPreviewLoaded] = useState(false)
  const [isLoaded, setIsLoaded] = useState(false)
  const mimetype = useMetadata(url)?.mimetype
  const spinnerSize = Math.min(maxWidth / 2, 60)

  const isProgressive = getImageProvider(url) !== null && error !== 'BAD_URL'
  const first = {
    onLoad(event: SyntheticEvent) {
      setIsPreviewLoaded(true)
      onLoad?.(event)
    },
    onError(event: SyntheticEvent) {
      if (error === 'BAD_URL') return
      setError('BAD_URL')
      setIsPreviewLoaded(true)
      onLoad?.(event)
    },
  }

  return (
    <figure className={`picture-figure ${className}`}>
      {url && !(isProgressive ? isLoaded : isPreviewLoaded) && (
        <div className="image-loader-container">
          <LottieAnimation lottieData={SPINNER_ANIMATION} width={spinnerSize} height={spinnerSize} customStyle={{ opacity: 1 }} />
        </div>
      )}
      {isProgressive ? (
        <>
          <img
            {...first}
            alt={alt}
            className={`picture-preview ${isLoaded ? 'hidden' : ''}`}
            src={resizeAndChangeImageQuality(url, 100, 1, { fix: true, mimetype })}
          />
          <ConditionalWrapper condition={!disableLink} Wrapper={SmartLink} to={url} style={props.style}>
            <FullPicture
              url={url}
              mimetype={mimetype}
              resolutions={props.resolutions ?? DEFAULT_SRCSET_WIDTHS}
              hasFailed={error === 'TIMEOUT'}
              alt={alt}
              image={{
                className: isLoaded ? undefined : 'hidden',
                onLoad: () => setIsLoaded(true),
                // The preview may have failed a moment before.
                onError: () => setError((previous) => previous ?? 'TIMEOUT'),
              }}
            />
          </ConditionalWrapper>
        </>
      ) : (
        <ConditionalWrapper condition={!disableLink && !error} Wrapper={SmartLink} to={url} style={props.style}>
          <img {...first} alt={alt} className={error && 'picture-fallback'} src={error ? getFallbackPicture() : url || undefined} />
        </ConditionalWrapper>
      )}
      {children}
    </figure>
  )
}

interface FullPictureProps {
  url: string
  mimetype?: string
  resolutions: readonly number[]
  /** The resized picture failed to load, so the original URL is tried. */
  hasFailed: boolean
  alt: string
  image: { className?: string; onLoad(): void; onError(): void }
}

function FullPicture({ url, alt, mimetype, resolutions, hasFailed, image }: FullPictureProps) {
  if (hasFailed) return <img {...image} alt={alt} src={url} />
  if (mimetype !== 'image/gif') {
    return (
      <img {...image} alt={alt} src={fixImageUrl(url, mimetype)} srcSet={generateImageSrcSet(url, resolutions, { fix: true, mimetype })} />
    )
  }
  const smaller = changeImageQuality(url, 75)
  const widths = resolutions.map((width) => width / 2)
  return (
    <picture>
      <source type="image/webp" srcSet={generateImageSrcSet(smaller, widths, { fix: true, webp: true, mimetype })} />
      <img
        {...image}
        alt={alt}
        src={fixImageUrl(smaller, mimetype)}
        srcSet={generateImageSrcSet(smaller, widths, { fix: true, mimetype })}
      />
    </picture>
  )
}

function useMetadata(url: string) {
  const [metadata, setMetadata] = useState<FileMetadata>()
  useEffect(() => {
    if (getImageProvider(url) !== 'filestack') return
    let isCurrent = true
    // If the metadata can't be loaded, the picture is shown without it.
    getImageMetadata(url).then(
      (found) => isCurrent && setMetadata(found),
      () => undefined,
    )
    return () => {
      isCurrent = false
    }
  }, [url])
  return metadata
}
