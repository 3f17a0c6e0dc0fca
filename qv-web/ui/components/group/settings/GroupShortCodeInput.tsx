import { getShareAddress } from 'qv-core/config/brandedConfig'
import { useValidateGroupShortcodeQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { TextField } from '../../../dsc/input/TextField'
import { useShareHelper } from '../../generic/useShareHelper'
import { findCodeProblem, MAX_CODE_LENGTH } from './shortCode'
import { useGroupForm } from './useGroupForm'

/** The code with which people join. It can't be changed once it is set. */
export function GroupShortCodeInput() {
  const saved = useGroupForm().group.settings?.shortCode
  return saved ? <SavedCode code={saved} /> : <NewCode />
}

function SavedCode({ code }: { code: string }) {
  const { handleShareLink } = useShareHelper()
  const link = getShareAddress(`/signup-group/${encodeURIComponent(code)}`)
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
    </>
  )
}

/** A typed code only becomes part of the unsaved changes once "Set Code" has found it valid. */
function NewCode() {
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const acceptedCode = getCurrentFieldValue('settings.shortCode')
  const [code, setCode] = useState(acceptedCode ?? '')
  const { data } = useValidateGroupShortcodeQuery({ variables: { shortCode: code } })
  const [isChecked, setIsChecked] = useState(false)
  const problem = findCodeProblem(code, data?.validateGroupShortcode)

  function change(text: string) {
    setIsChecked(false)
    setCode(text.trim().toUpperCase())
    updateFieldValue('settings.shortCode', null)
  }
  function check() {
    setIsChecked(true)
    if (!problem) updateFieldValue('settings.shortCode', code)
  }
  return (
    <TextField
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
      value={code}
      onChange={change}
      button={
        <Button variant="secondary" onClick={check}>
          Set Code
        </Button>
      }
    />
  )
}
