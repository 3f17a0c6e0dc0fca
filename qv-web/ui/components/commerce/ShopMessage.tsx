import type { ReactNode } from 'react'
import { type AnimationDocument, LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { ShopFrame } from './ShopFrame'

interface ShopMessageProps {
  animation: AnimationDocument
  loop?: boolean
  title: string
  onClose?(): void
  children: ReactNode
}

/** A status message with an animation, such as the confirmation of a payment. */
export function ShopMessage({ animation, loop = false, title, onClose, children }: ShopMessageProps) {
  return (
    <ShopFrame title="" onClose={onClose}>
      <div className="shop-message">
        <LottieAnimation lottieData={animation} width={125} height={125} customStyle={{ opacity: 1 }} loop={loop} />
        {/* The heading gets the focus, so it can't be the live region itself: a status isn't read out when focused. */}
        <div role="status">
          <h2>{title}</h2>
        </div>
        {children}
      </div>
    </ShopFrame>
  )
}
