import { ResendButton } from './ResendButton'

/** For a guardian who hasn't opened the letter yet. */
export const VerificationReminder = () => (
  <section className="verification-reminder">
    <p>Check your email for verification</p>
    <ResendButton />
  </section>
)
