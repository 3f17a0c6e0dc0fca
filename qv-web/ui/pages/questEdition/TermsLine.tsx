import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { Trouble } from '../../components/questEdition/SkyPage'
import { Checkbox } from '../../dsc/input/Checkbox'
import { SmartLink } from '../../dsc/link/SmartLink'

interface TermsLineProps {
  isAccepted: boolean
  onChange(isAccepted: boolean): void
  error?: string
}

export function TermsLine({ isAccepted, onChange, error }: TermsLineProps) {
  const { termsOfService } = getBrandedConfig()
  return (
    <>
      <div className="sky-terms">
        <Checkbox value={isAccepted} onChange={onChange} aria-label="Agree to Terms & Conditions" />
        <span>
          Agree to <SmartLink to={termsOfService && `//${termsOfService}`}>Terms & Conditions</SmartLink>
        </span>
      </div>
      <Trouble>{error}</Trouble>
    </>
  )
}
