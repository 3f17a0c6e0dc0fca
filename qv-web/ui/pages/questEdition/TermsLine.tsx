import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { externalHref } from 'qv-core/config/urls'
import { useId } from 'react'
import { SkyError } from '../../components/questEdition/SkyPage'
import { Checkbox } from '../../dsc/input/Checkbox'
import { SmartLink } from '../../dsc/link/SmartLink'

interface TermsLineProps {
  isAccepted: boolean
  onChange(isAccepted: boolean): void
  error?: string
}

/** A site without terms doesn't ask for consent. */
export const hasNoTerms = () => !getBrandedConfig().termsOfService

export function TermsLine({ isAccepted, onChange, error }: TermsLineProps) {
  const id = useId()
  if (hasNoTerms()) return null
  return (
    <>
      <div className="sky-terms">
        <Checkbox value={isAccepted} onChange={onChange} id={id} />
        <label htmlFor={id}>
          Agree to <SmartLink to={externalHref(getBrandedConfig().termsOfService)}>Terms & Conditions</SmartLink>
        </label>
      </div>
      <SkyError>{error}</SkyError>
    </>
  )
}
