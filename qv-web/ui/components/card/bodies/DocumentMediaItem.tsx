import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { fileTypeSupportsPreview } from 'qv-core/services/files/fileCdn'
import { getFileType } from 'qv-core/services/files/fileMetadata'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { DocumentIcon, DownloadIcon, EyeIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { isVersionAtLeast } from '../cardVersion'
import { getDownloadUrl, getPreviewUrl } from '../fileUrls'
import './DocumentMediaItem.css'
import type { MediaItemProps } from './MediaCardBody'

/** Older cards store this path when the file has no cover. */
const NO_COVER = '/images/document.jpeg'

/** A file with its name and links. */
export function DocumentMediaItem({ card }: Pick<MediaItemProps, 'card'>) {
  const { vs, links, media } = card
  const title = isVersionAtLeast(vs, '1.0.2') ? links?.title : ''
  const cover = media?.thumb !== NO_COVER && media?.thumb
  return (
    <div className="mc-media-item documentitem">
      {cover ? (
        <Avatar picture={cover} size={56} isPerson={false} />
      ) : (
        <span className="document-sheet">{!getBrandedConfig().theme?.docBackground && <DocumentIcon size={26} />}</span>
      )}
      <div>
        <strong dir="auto">{title}</strong>
        {links?.source && <DocumentItem fileUrl={links.source} />}
      </div>
    </div>
  )
}

/** Links to view and download a file. */
export function DocumentItem({ fileUrl }: { fileUrl: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.card.mediaCard.bodyItems.documentItem' })
  const fileType = useFileType(fileUrl)
  const preview = fileTypeSupportsPreview(fileType) && getPreviewUrl(fileUrl)
  const download = getDownloadUrl(fileUrl)
  return (
    <div className="document-links">
      {preview && (
        <SmartLink to={preview} nativeTarget="_system">
          <EyeIcon size={16} />
          {t('view', 'View')}
        </SmartLink>
      )}
      {download && (
        <SmartLink to={download} nativeTarget="_system">
          <DownloadIcon size={16} />
          {t('download', 'Download')}
        </SmartLink>
      )}
    </div>
  )
}

/** The file's type; empty while it is loading or if it is unknown. */
function useFileType(fileUrl: string) {
  const [fileType, setFileType] = useState('')
  useEffect(() => {
    let isCurrent = true
    getFileType(fileUrl).then((found) => isCurrent && setFileType(found))
    return () => {
      isCurrent = false
    }
  }, [fileUrl])
  return fileType
}
