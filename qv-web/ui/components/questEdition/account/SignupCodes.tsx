import { useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import {
  useCreateChildVerificationCodeMutation,
  useUpdateUserChildVerificationCodesMutation,
} from 'qv-core/graphql/user/generated/mutations'
import { useGetNumberOfUsersForCodeQuery } from 'qv-core/graphql/user/generated/queries'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CopyIcon, PeopleIcon } from '../../../dsc/icons'
import { useCopyToClipboard } from '../../../dsc/input/useCopyToClipboard'
import { useAction } from '../../generic/useAction'
import { SkyError } from '../SkyPage'

/** The native app's own pages have no URL that others could open. */
const site = () => (isNativePlatform() ? `https://${getBrandedConfig().root_url}` : location.origin)

/** Codes with which a class or a family signs up under this guardian. */
export function SignupCodes() {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [createCode] = useCreateChildVerificationCodeMutation()
  const [updateCodes] = useUpdateUserChildVerificationCodesMutation()
  const codes = (currentUser?.childVerificationCodes ?? []).filter((code) => code !== null)

  const [create, { isRunning, error }] = useAction(
    async () => {
      await createCode()
      await refetchCurrentUser()
    },
    { showsError: true },
  )
  const [remove] = useAction(
    async (code: string) => {
      await updateCodes({ variables: { childVerificationCodes: codes.filter((other) => other !== code), before: codes } })
      await refetchCurrentUser()
    },
    {
      confirm: (code) =>
        `Delete the code ${code}? Nobody can sign up with it any more. Heroes who already did keep their accounts, but can't share a device with heroes who get a new code.`,
      confirmLabel: 'Delete',
      isDestructive: true,
    },
  )
  return (
    <section className="sky-card">
      <div className="settings-row">
        <h2>Sign Up Codes</h2>
        <Button loading={isRunning} onClick={create}>
          Create
        </Button>
      </div>
      <SkyError>{error}</SkyError>
      {codes.map((code) => (
        <SignupCodeItem key={code} code={code} onRemove={() => remove(code)} />
      ))}
    </section>
  )
}

function SignupCodeItem({ code, onRemove }: { code: string; onRemove(): void }) {
  const copyToClipboard = useCopyToClipboard()
  const { data } = useGetNumberOfUsersForCodeQuery({ variables: { code } })
  const count = data?.getNumberOfUsersForCode ?? 0
  return (
    <div className="settings-row">
      <h2>{code}</h2>
      {count > 0 && (
        <span title={`${count} signed up with it`}>
          <PeopleIcon /> {count}
        </span>
      )}
      <Button variant="quiet" onClick={onRemove}>
        Delete
      </Button>
      <IconButton
        label={`Copy the link for ${code}`}
        variant="secondary"
        onClick={() => copyToClipboard(`${site()}/sfl/class-code/${encodeURIComponent(code)}`)}
      >
        <CopyIcon />
      </IconButton>
    </div>
  )
}
