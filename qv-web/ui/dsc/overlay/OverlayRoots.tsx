import './OverlayRoots.css'

/** What lies over the page is drawn into these: a later one covers an earlier one. They stand after the application. */
export const OverlayRoots = () => (
  <>
    <div id="modal-infra-root" />
    <div id="modal-root" />
    <div id="modal-mid-root" />
    <div id="modal-super-root" />
  </>
)
