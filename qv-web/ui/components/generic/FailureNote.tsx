import './FailureNote.css'

/** Why a form could not be saved. */
export const FailureNote = ({ children }: { children: string }) => (
  <p role="alert" className="failure-note">
    {children}
  </p>
)
