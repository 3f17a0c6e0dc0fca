import { ResendButton } from './ResendButton'

/** For guardians who haven't verified their email address yet. */
export const VerificationReminder = () => (
  <section className="verification-reminder">
    <p>Check your email for verification</p>
    <ResendButton />
  </section>
)
