import { getShareAddress } from 'qv-core/config/brandedConfig'
import { useValidateGroupShortcodeQuery } from 'qv-core/graphql/user/generated/queries'
import { useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import '../../../dsc/input/field.css'
import { useShareHelper } from '../../generic/useShareHelper'
import { findCodeProblem, LONGEST_CODE } from './shortCode'
import { useGroupForm } from './useGroupForm'

/** The code with which people join. Once a group has one it stays. */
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
      <div className="short-code">
        <input readOnly className="text-field" aria-label="Join Code" value={link} />
        <Button variant="secondary" onClick={share}>
          Copy Link
        </Button>
      </div>
    </>
  )
}

function NewCode() {
  const { getCurrentFieldValue, updateFieldValue } = useGroupForm()
  const code = getCurrentFieldValue('settings.shortCode') ?? ''
  const { data } = useValidateGroupShortcodeQuery({ variables: { shortCode: code } })
  const [isChecked, setIsChecked] = useState(false)
  const problem = findCodeProblem(code, data?.validateGroupShortcode)

  function change(text: string) {
    setIsChecked(false)
    updateFieldValue('settings.shortCode', text.trim().toUpperCase())
  }
  return (
    <>
      <div className="short-code">
        <input
          className="text-field"
          autoComplete="off"
          maxLength={LONGEST_CODE}
          placeholder="Create a code..."
          aria-label="Create a code"
          aria-invalid={isChecked && Boolean(problem)}
          value={code}
          onChange={({ target }) => change(target.value)}
          onBlur={() => setIsChecked(code !== '')}
        />
        <Button variant="secondary" onClick={() => setIsChecked(true)}>
          Set Code
        </Button>
      </div>
      {isChecked && (
        <p role="status" className={problem ? 'input-validation-msg' : 'setting-note valid'}>
          {problem ?? 'Valid shortcode - you will need to save in order for this change to take effect.'}
        </p>
      )}
    </>
  )
}
