import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { CheckmarkIcon, SendIcon } from '../../../dsc/icons'
import { Avatar } from '../../../dsc/image/Avatar'
import { SmartLink } from '../../../dsc/link/SmartLink'
import './SuggestedList.css'

/** What a press on a suggestion does; the mark at the end of its row says so. */
export const SUGGEST_NEW_MESSAGE = 'new message'
export const SUGGEST_ADD_TO_MESSAGE = 'add to message'

const MARKS = { [SUGGEST_NEW_MESSAGE]: SendIcon, [SUGGEST_ADD_TO_MESSAGE]: CheckmarkIcon }

export interface Suggestion {
  _id: string
  profile?: { full_name?: string | null; picture?: string | null } | null
  text?: string
  linkText?: string
  link?: string
}

interface SuggestedListProps {
  suggestions: readonly Suggestion[]
  suggestType: keyof typeof MARKS
  searchQuery: string
  /** The element's id is the person's. */
  handleClick(event: MouseEvent<HTMLElement>): void
}

export function SuggestedList({ suggestions, suggestType, searchQuery, handleClick }: SuggestedListProps) {
  const { t } = useTranslation()
  const Mark = MARKS[suggestType]
  const title = searchQuery
    ? `${suggestions.length} results for "${searchQuery}"`
    : t('common:imports.qvWeb.ui.components.messaging.suggestedList.connections', 'People you may know')
  return (
    <section className="suggested-list">
      <h4 aria-live="polite">{title}</h4>
      <ul>
        {suggestions.map(({ _id, profile, text, link, linkText }) => (
          <li key={_id}>
            <button type="button" id={_id} className="suggested-person" onClick={handleClick}>
              <Avatar name={profile?.full_name} picture={profile?.picture} />
              <span>{profile?.full_name}</span>
              <span className={`suggested-mark suggested-mark-${suggestType.replaceAll(' ', '-')}`}>
                <Mark size={16} />
              </span>
            </button>
            {link && linkText && (
              <p>
                {text} <SmartLink to={link}>{linkText}</SmartLink>
              </p>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}
