/** The arch at the end of a road's header, where the road begins. */
export const HeaderBottomMask = () => (
  <div className="header-bottom-mask" role="presentation">
    <svg viewBox="0 0 414 71" aria-hidden="true">
      <path d="M0 0h414v71h-28c-30-34-98-54-179-54S58 37 28 71H0z" />
    </svg>
  </div>
)
