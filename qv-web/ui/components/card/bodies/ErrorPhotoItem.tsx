import './ErrorPhotoItem.css'

/** Stands for what can't be shown. */
export const ErrorPhotoItem = () => (
  <section className="mc-media-item photoitem error-photo-item">
    <img src="/images/no-results.svg" alt="Content Card Error" />
  </section>
)
