import './ErrorPhotoItem.css'

/** Shown when the content can't be displayed. */
export const ErrorPhotoItem = () => (
  <section className="mc-media-item photoitem error-photo-item">
    <img src="/images/no-results.svg" alt="Content Card Error" />
  </section>
)
