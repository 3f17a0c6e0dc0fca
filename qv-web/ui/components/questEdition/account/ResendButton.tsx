import { useCurrentUser } from 'qv-core/client/currentUser'
import { useSendVerifyEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { Button } from '../../../dsc/button/Button'
import { useAction } from '../../generic/useAction'
import { useResendCooldown } from './useResendCooldown'

/** Sends the verification email again. */
export function ResendButton() {
  const email = useCurrentUser().currentUser?.profile?.email
  const [sendVerifyEmail] = useSendVerifyEmailMutation()
  const [send, { isRunning }] = useAction(async () => email && sendVerifyEmail({ variables: { email, host: 'skyforge' } }))
  const { isCoolingDown, startCooldown } = useResendCooldown()
  const isSending = isCoolingDown || isRunning
  return (
    <Button
      disabled={isSending || !email}
      onClick={() => {
        startCooldown()
        send()
      }}
    >
      {isSending ? 'Sending...' : 'Resend'}
    </Button>
  )
}
