import { useCurrentUser } from 'qv-core/client/currentUser'
import { useVerifyEmailMutation } from 'qv-core/graphql/user/generated/mutations'
import { useEmailToVerifyQuery } from 'qv-core/graphql/user/generated/queries'
import { useEffect, useEffectEvent } from 'react'
import { Link, useParams } from 'react-router'
import { useAuthLink } from '../../components/account/useAuthLink'
import { useAction } from '../../components/generic/useAction'
import { ResendButton } from '../../components/questEdition/account/ResendButton'
import { SkyPage } from '../../components/questEdition/SkyPage'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { CheckmarkIcon, CloseIcon } from '../../dsc/icons'

/** The page behind the link in the verification email. It only asks before it replaces an address that was confirmed earlier. */
export default function VerifyGuardianPage() {
  const { token = '' } = useParams()
  const authLink = useAuthLink()
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [verifyEmail] = useVerifyEmailMutation()
  const [verify, { isRunning, isDone, error }] = useAction(
    async (emailToken: string) => {
      await verifyEmail({ variables: { token: emailToken } })
      await refetchCurrentUser()
    },
    { showsError: true },
  )
  const verifyOnce = useEffectEvent(verify)
  const { data, loading } = useEmailToVerifyQuery({ variables: { token } })
  const address = data?.emailToVerify
  const isReplacement = currentUser?.isVerified && address && address !== currentUser.profile?.email
  // Wait until the current user has loaded, because verifying has to update them.
  const needsNoAnswer = currentUser && !loading && !isReplacement
  useEffect(() => {
    if (needsNoAnswer) verifyOnce(token)
  }, [token, needsNoAnswer])

  if (isDone) {
    return (
      <SkyPage>
        <section className="sky-card" role="status">
          <h1>
            <CheckmarkIcon size={40} /> Success!
          </h1>
          <p>Your email has been verified</p>
          <ButtonLink to="/account/switch">Continue</ButtonLink>
        </section>
      </SkyPage>
    )
  }
  if (isReplacement && !isRunning && !error) {
    return (
      <SkyPage>
        <section className="sky-card">
          <h1>Your email address</h1>
          <p>Please confirm that {address} is yours.</p>
          <Button onClick={() => verify(token)}>Confirm</Button>
        </section>
      </SkyPage>
    )
  }
  if (!error) {
    return (
      <SkyPage>
        <section className="sky-card" role="status">
          <h1>One moment...</h1>
          <p>Your email is being verified</p>
        </section>
      </SkyPage>
    )
  }
  return (
    <SkyPage>
      <section className="sky-card" role="alert">
        <h1>
          <CloseIcon size={40} /> OOPS
        </h1>
        <p>Verification Failed</p>
        <p>{error}</p>
        <div className="sky-actions">
          <Button variant="secondary" onClick={() => verify(token)}>
            Try Again
          </Button>
          <ResendButton />
        </div>
        <p>
          <Link to={authLink('/sfl/login')}>LOGIN</Link>
        </p>
      </section>
    </SkyPage>
  )
}
