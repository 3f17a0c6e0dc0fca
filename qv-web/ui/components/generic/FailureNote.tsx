import './FailureNote.css'

export const FailureNote = ({ children }: { children: string }) => (
  <p role="alert" className="failure-note">
    {children}
  </p>
)
