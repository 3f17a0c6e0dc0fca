import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useUpdateUserChildVerificationCodesMutation } from 'qv-core/graphql/user/generated/mutations'
import { useGetNumberOfUsersForCodeQuery, ValidateChildVerificationCode } from 'qv-core/graphql/user/generated/queries'
import { isNativePlatform } from 'qv-core/services/phoneShell'
import { type FormEvent, useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CopyIcon, PeopleIcon } from '../../../dsc/icons'
import { useCopyToClipboard } from '../../../dsc/input/useCopyToClipboard'
import { useChange } from '../../generic/useChange'
import { asCode, codeProblem } from '../editionRules'
import { SkyField } from '../SkyField'

/** The phone's own pages have no address that anybody else could open. */
const site = () => (isNativePlatform() ? `https://${getBrandedConfig().root_url}` : location.origin)

/** With such a code a class or a family signs up under this guardian. */
export function SignupCodes() {
  const client = useApolloClient()
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const [update] = useUpdateUserChildVerificationCodesMutation()
  const [text, setText] = useState('')
  const [problem, setProblem] = useState<string>()
  const codes = (currentUser?.childVerificationCodes ?? []).filter((code) => code !== null)

  async function save(childVerificationCodes: string[]) {
    await update({ variables: { childVerificationCodes } })
    await refetchCurrentUser()
  }
  const [create, { isRunning, failure }] = useChange(
    async () => {
      const { data } = await client.query({ query: ValidateChildVerificationCode, variables: { code: text }, fetchPolicy: 'no-cache' })
      if (data?.validateChildVerificationCode || codes.includes(text)) return setProblem('Invalid or Existing code!')
      await save([...codes, text])
      setText('')
    },
    { showsFailure: true },
  )
  const [remove] = useChange((code: string) => save(codes.filter((other) => other !== code)))

  function submit(event: FormEvent) {
    event.preventDefault()
    const found = codeProblem(text)
    setProblem(found)
    if (!found) create()
  }
  return (
    <section className="sky-card">
      <h2>Sign Up Codes</h2>
      <form className="new-code" onSubmit={submit} noValidate>
        <SkyField
          label="NEW CODE"
          autoCapitalize="characters"
          autoComplete="off"
          value={text}
          error={problem ?? failure}
          onChange={(typed) => setText(asCode(typed))}
        />
        <Button type="submit" loading={isRunning}>
          Create
        </Button>
      </form>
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
      {count > 0 ? (
        <span title={`${count} signed up with it`}>
          <PeopleIcon /> {count}
        </span>
      ) : (
        <Button variant="quiet" onClick={onRemove}>
          Delete
        </Button>
      )}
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
