import { isNativePlatform } from 'qv-core/services/phoneShell'
import type { MouseEvent } from 'react'
import { LinkIcon } from '../../../dsc/icons'
import { getBackgroundImageSet } from '../../../dsc/image/backgroundImageSet'
import { ImageSetBackground } from '../../../dsc/image/ImageSetBackground'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { useShareHelper } from '../../generic/useShareHelper'
import { extractLinkHost } from '../linkHost'
import './LinkItem.css'
import type { MediaItemProps } from './MediaCardBody'

/** A link with its preview picture and host. */
export function LinkItem({ card }: Pick<MediaItemProps, 'card'>) {
  const { handleShareLink } = useShareHelper()
  const { source } = card.links ?? {}
  const host = extractLinkHost(source)
  const [src, srcSet] = getBackgroundImageSet(card.media?.thumb, 600)

  function share(event: MouseEvent) {
    event.preventDefault()
    handleShareLink(source ?? '', host, '')
  }
  return (
    <div role="group" className="mc-media-item linkitem" onContextMenu={isNativePlatform() ? share : undefined}>
      {src && (
        <SmartLink to={source} tabIndex={-1} aria-hidden="true">
          <ImageSetBackground className="mc-medialink-image" src={src} srcSet={srcSet} />
        </SmartLink>
      )}
      {host && (
        <SmartLink to={source} className="article-source">
          <LinkIcon size={14} />
          {host}
        </SmartLink>
      )}
    </div>
  )
}
