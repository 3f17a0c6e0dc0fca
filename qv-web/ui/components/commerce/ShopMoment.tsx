import type { ReactNode } from 'react'
import { type AnimationDocument, LottieAnimation } from '../../dsc/animation/LottieAnimation'
import { ShopFrame } from './ShopFrame'

interface ShopMomentProps {
  animation: AnimationDocument
  loop?: boolean
  title: string
  onClose?(): void
  children: ReactNode
}

/** Something has happened, or is about to. */
export function ShopMoment({ animation, loop = false, title, onClose, children }: ShopMomentProps) {
  return (
    <ShopFrame title="" onClose={onClose}>
      <div className="shop-moment">
        <LottieAnimation lottieData={animation} width={125} height={125} customStyle={{ opacity: 1 }} loop={loop} />
        <h2 role="status">{title}</h2>
        {children}
      </div>
    </ShopFrame>
  )
}
