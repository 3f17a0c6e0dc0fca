import { SPINNER_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'
import './ModalLoading.css'

/** The content of a modal while something is loading. */
export const ModalLoading = ({ message }: { message: string }) => (
  <figure className="modal-loading">
    <LottieAnimation lottieData={SPINNER_ANIMATION} width="200" height="200" customStyle={{ opacity: 1 }} />
    <figcaption role="status">{message}</figcaption>
  </figure>
)
