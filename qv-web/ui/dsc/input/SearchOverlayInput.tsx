import { useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { SPINNER_ANIMATION } from '../animation/drawings'
import { LottieAnimation } from '../animation/LottieAnimation'
import { FadeInOut } from '../feedback/FadeInOut'
import { CloseIcon, SearchIcon } from '../icons'
import './SearchOverlayInput.css'
import { TextField } from './TextField'

interface SearchOverlayInputProps {
  /** The field is focused each time this becomes true. */
  isSearchOverlayOpen?: boolean
  onChange(text: string): void
  value: string
  placeholder?: string
  maxLength?: number
  /** The results are loading. */
  isSearching?: boolean
}

export function SearchOverlayInput({
  isSearchOverlayOpen = false,
  onChange,
  value,
  placeholder,
  maxLength = 256,
  isSearching = false,
}: SearchOverlayInputProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const prompt = placeholder ?? t('common:imports.qvWeb.ui.components.search.SearchOverlay.input_placeholder', 'Search')

  useEffect(() => {
    if (isSearchOverlayOpen) input.current?.focus({ preventScroll: true })
  }, [isSearchOverlayOpen])

  return (
    <form
      className="search-field-input"
      role="search"
      onSubmit={(event) => {
        event.preventDefault()
        input.current?.blur()
      }}
    >
      <TextField
        ref={input}
        name="Search"
        autoComplete="off"
        enterKeyHint="search"
        maxLength={maxLength}
        placeholder={prompt}
        value={value}
        onChange={onChange}
        icon={<SearchIcon size={18} />}
        button={
          value && (
            <>
              <FadeInOut show={isSearching}>
                <LottieAnimation lottieData={SPINNER_ANIMATION} width={40} height={40} customStyle={{ opacity: 0.5 }} />
              </FadeInOut>
              <button
                type="button"
                aria-label={t('common:global.verbs.clear', 'Clear')}
                onClick={() => {
                  onChange('')
                  input.current?.focus()
                }}
              >
                <CloseIcon size={16} />
              </button>
            </>
          )
        }
      />
    </form>
  )
}
