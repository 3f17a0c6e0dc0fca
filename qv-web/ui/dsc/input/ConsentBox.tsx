import { useId } from 'react'
import { SmartLink } from '../link/SmartLink'
import { Checkbox } from './Checkbox'
import './ConsentBox.css'

interface ConsentBoxProps {
  value?: boolean
  onClick(value: boolean): void
  prompt?: string
  link?: string
  className?: string
  required?: boolean
}

export function ConsentBox({ value, onClick, prompt = '', link = '', className = '', required = false }: ConsentBoxProps) {
  const id = useId()
  return (
    <section className={`consent-box ${className} ${required ? 'required' : ''}`}>
      <Checkbox value={value} onChange={onClick} id={id} />
      {prompt && (
        <label htmlFor={id} className="consent-box-text">
          {link ? (
            // Keeps the form open.
            <SmartLink to={link} target="_blank">
              {prompt}
            </SmartLink>
          ) : (
            prompt
          )}
        </label>
      )}
    </section>
  )
}
