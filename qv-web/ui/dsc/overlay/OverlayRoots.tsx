import './OverlayRoots.css'

/** Overlays are rendered into these elements, where later ones cover earlier ones. They come after the application. */
export const OverlayRoots = () => (
  <>
    <div id="modal-infra-root" />
    <div id="modal-root" />
    <div id="modal-mid-root" />
    <div id="modal-super-root" />
  </>
)
