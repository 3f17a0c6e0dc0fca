import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { TicketIcon } from '../../dsc/icons'
import { getBackgroundImageSet } from '../../dsc/image/backgroundImageSet'
import { getDefaultCoverImage } from '../../dsc/image/defaultImages'
import { ImageSetBackground } from '../../dsc/image/ImageSetBackground'
import './commerce.css'

/** The group that sells a product, or the event that a ticket is for. */
export interface Seller {
  profile?: { full_name?: string | null; coverPhoto?: string | null } | null
  subtype?: string | null
  isDeleted?: boolean
}

interface ShopItemProps {
  name?: string | null
  seller?: Seller | null
  /** Further details and buttons. */
  children?: ReactNode
}

/** A product with its group's picture. For an event ticket, a ticket icon is shown on the picture. */
export function ShopItem({ name, seller, children }: ShopItemProps) {
  return (
    <div className="shop-item">
      <SellerCover seller={seller}>{seller?.subtype === 'event' && <TicketIcon size={28} />}</SellerCover>
      <div>
        <strong dir="auto">{name}</strong>
        <span dir="auto">{seller?.profile?.full_name}</span>
        {seller?.isDeleted && <SellerDeleted />}
        {children}
      </div>
    </div>
  )
}

export function SellerDeleted() {
  const { t } = useTranslation('common', { keyPrefix: 'commerce' })
  return <p className="shop-error">{t('seller_gone', 'This has been cancelled.')}</p>
}

export function SellerCover({ seller, width = 200, children }: { seller?: Seller | null; width?: number; children?: ReactNode }) {
  const { full_name, coverPhoto } = seller?.profile ?? {}
  const [src, srcSet] = getBackgroundImageSet(coverPhoto || getDefaultCoverImage(full_name), width)
  return (
    <ImageSetBackground className="shop-cover" src={src} srcSet={srcSet}>
      {children}
    </ImageSetBackground>
  )
}
