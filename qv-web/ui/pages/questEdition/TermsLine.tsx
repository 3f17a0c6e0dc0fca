import { outsideLink } from 'qv-core/config/addresses'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { Trouble } from '../../components/questEdition/SkyPage'
import { Checkbox } from '../../dsc/input/Checkbox'
import { SmartLink } from '../../dsc/link/SmartLink'

interface TermsLineProps {
  isAccepted: boolean
  onChange(isAccepted: boolean): void
  error?: string
}

/** A site without terms asks for none. */
export const hasNoTerms = () => !getBrandedConfig().termsOfService

export function TermsLine({ isAccepted, onChange, error }: TermsLineProps) {
  if (hasNoTerms()) return null
  return (
    <>
      <div className="sky-terms">
        <Checkbox value={isAccepted} onChange={onChange} aria-label="Agree to Terms & Conditions" />
        <span>
          Agree to <SmartLink to={outsideLink(getBrandedConfig().termsOfService)}>Terms & Conditions</SmartLink>
        </span>
      </div>
      <Trouble>{error}</Trouble>
    </>
  )
}
