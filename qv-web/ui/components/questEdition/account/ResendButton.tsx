import { useCurrentUser } from 'qv-core/client/currentUser'
import { useSendVerifyEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { Button } from '../../../dsc/button/Button'
import { useChange } from '../../generic/useChange'
import { useResendPause } from './useResendPause'

/** Has the letter with the verification link sent once more. */
export function ResendButton() {
  const email = useCurrentUser().currentUser?.profile?.email
  const [sendVerifyEmail] = useSendVerifyEmailMutation()
  const [send, { isRunning }] = useChange(async () => email && sendVerifyEmail({ variables: { email, host: 'skyforge' } }))
  const { isPausing, pause } = useResendPause()
  const isSending = isPausing || isRunning
  return (
    <Button
      disabled={isSending || !email}
      onClick={() => {
        pause()
        send()
      }}
    >
      {isSending ? 'Sending...' : 'Resend'}
    </Button>
  )
}
