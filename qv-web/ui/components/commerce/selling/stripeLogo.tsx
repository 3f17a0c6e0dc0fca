import { type AnimationDocument, step } from '../../../dsc/animation/LottieAnimation'

/** The payment service's logo on a card. */
export const STRIPE_LOGO_ANIMATION: AnimationDocument = {
  width: 250,
  height: 250,
  drawing: (
    <>
      <circle cx="125" cy="125" r="96" className="animation-sky animation-pop" />
      <rect x="45" y="76" width="160" height="102" rx="12" className="animation-paper" />
      <path d="M45 92a16 16 0 0 1 16-16h128a16 16 0 0 1 16 16v10H45z" className="animation-accent" />
      <image href="/images/cards/stripe.svg" x="62" y="114" width="78" height="32" />
      <path
        d="M62 162h40M112 162h24"
        pathLength="1"
        fill="none"
        strokeWidth="6"
        strokeLinecap="round"
        className="animation-stroke-faint animation-draw"
        style={step(2)}
      />
    </>
  ),
}
