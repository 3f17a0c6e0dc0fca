import { getShareUrl } from 'qv-core/config/brandedConfig'
import { useValidateGroupShortcodeQuery } from 'qv-core/graphql/user/generated/queries'
import { randomId } from 'qv-core/utilities/randomId'
import { useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { useCapitals } from '../../../dsc/input/useCapitals'
import { useShareHelper } from '../../generic/useShareHelper'
import { findCodeProblem, MAX_CODE_LENGTH } from './shortCode'
import { useGroupForm } from './useGroupForm'

/** The group's invite code, with which people join. */
export function GroupShortCodeInput() {
  const { group, getCurrentFieldValue } = useGroupForm()
  const saved = group.settings?.shortCode
  const [isChanging, setIsChanging] = useState(getCurrentFieldValue('settings.shortCode') !== saved)
  if (!saved || isChanging) return <NewCode saved={saved ?? null} />
  return (
    <>
      <SavedCode code={saved} change={() => setIsChanging(true)} />
      {group.codeRequiresApproval && (
        <p className="setting-note">
          Others may know this code, so it only lets people ask to join. Choose a new one to let new people join straight away again.
        </p>
      )}
    </>
  )
}

function SavedCode({ code, change }: { code: string; change(): void }) {
  const { handleShareLink } = useShareHelper()
  const link = getShareUrl(`/signup-group/${encodeURIComponent(code)}`)
  const share = () => handleShareLink(link, '', '', 'Link copied to clipboard. Friends can join this group by clicking the link!')
  return (
    <>
      <h4>
        Join Code: <b>{code}</b>
      </h4>
      <TextField
        readOnly
        aria-label="Join Code"
        value={link}
        button={
          <Button variant="secondary" onClick={share}>
            Copy Link
          </Button>
        }
      />
      <div>
        <Button variant="quiet" size="small" onClick={change}>
          Change Code
        </Button>
      </div>
    </>
  )
}

/** A code that nobody can guess. People copy it from a board, so it has no characters that look alike. */
const suggestCode = () =>
  randomId()
    .toUpperCase()
    .replace(/[01ILO]/g, 'X')

/** A new code only becomes part of the unsaved changes once "Set Code" has found it valid. */
function NewCode({ saved }: { saved: string | null }) {
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const current = getCurrentFieldValue('settings.shortCode')
  const acceptedCode = current === saved ? null : current
  const [code, setCode] = useState(() => acceptedCode ?? suggestCode())
  const { data } = useValidateGroupShortcodeQuery({ variables: { shortCode: code } })
  const [isChecked, setIsChecked] = useState(false)
  const problem = findCodeProblem(code, data?.validateGroupShortcode)

  function change(newCode: string) {
    setIsChecked(false)
    setCode(newCode)
    updateFieldValue('settings.shortCode', saved)
  }
  function check() {
    setIsChecked(true)
    if (!problem) updateFieldValue('settings.shortCode', code)
  }
  return (
    <TextField
      autoFocus={saved !== null}
      autoComplete="off"
      maxLength={MAX_CODE_LENGTH}
      placeholder="Create a code..."
      error={isChecked && problem}
      hint={
        acceptedCode ? (
          <span role="status" className="setting-note valid">
            Valid shortcode - you will need to save in order for this change to take effect.
          </span>
        ) : (
          code && 'It takes effect once you press "Set Code".'
        )
      }
      {...useCapitals(code, change)}
      button={
        <Button variant="secondary" onClick={check}>
          Set Code
        </Button>
      }
    />
  )
}
