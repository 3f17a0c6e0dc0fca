import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useId } from 'react'
import { Trouble } from '../../components/questEdition/SkyPage'
import { Checkbox } from '../../dsc/input/Checkbox'
import { SmartLink } from '../../dsc/link/SmartLink'

interface TermsLineProps {
  isAccepted: boolean
  onChange(isAccepted: boolean): void
  error?: string
}

export function TermsLine({ isAccepted, onChange, error }: TermsLineProps) {
  const id = useId()
  const { termsOfService } = getBrandedConfig()
  return (
    <>
      <div className="sky-terms">
        <Checkbox value={isAccepted} onChange={onChange} id={id} />
        <label htmlFor={id}>
          Agree to <SmartLink to={termsOfService && `//${termsOfService}`}>Terms & Conditions</SmartLink>
        </label>
      </div>
      <Trouble>{error}</Trouble>
    </>
  )
}
