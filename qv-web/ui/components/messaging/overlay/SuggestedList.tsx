import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { SendIcon } from '../../../dsc/icons'
import { SmartLink } from '../../../dsc/link/SmartLink'
import { Row, RowButton } from '../../../dsc/list/Row'
import './SuggestedList.css'

/** What a click on a suggestion does. Determines the icon at the end of its row. */
export const SUGGEST_NEW_MESSAGE = 'new message'
export const SUGGEST_ADD_TO_MESSAGE = 'add to message'

export interface Suggestion {
  _id: string
  profile?: { full_name?: string | null; picture?: string | null } | null
  text?: string
  linkText?: string
  link?: string
}

interface SuggestedListProps {
  suggestions: readonly Suggestion[]
  suggestType: typeof SUGGEST_NEW_MESSAGE | typeof SUGGEST_ADD_TO_MESSAGE
  searchQuery: string
  /** The clicked element's id is the person's id. */
  handleClick(event: MouseEvent<HTMLElement>): void
}

export function SuggestedList({ suggestions, suggestType, searchQuery, handleClick }: SuggestedListProps) {
  const { t } = useTranslation()
  const title = searchQuery
    ? `${suggestions.length} ${suggestions.length === 1 ? 'result' : 'results'} for "${searchQuery}"`
    : t('common:imports.qvWeb.ui.components.messaging.suggestedList.connections', 'People you may know')
  return (
    <section className="suggested-list">
      <h2 aria-live="polite">{title}</h2>
      <ul>
        {suggestions.map(({ _id, profile, text, link, linkText }) => (
          <Row
            key={_id}
            element="li"
            avatar={{ name: profile?.full_name, picture: profile?.picture }}
            end={
              <span className={`suggested-mark suggested-mark-${suggestType.replaceAll(' ', '-')}`}>
                {suggestType === SUGGEST_NEW_MESSAGE && <SendIcon size={16} />}
              </span>
            }
          >
            <RowButton id={_id} onClick={handleClick}>
              {profile?.full_name}
            </RowButton>
            {link && linkText && (
              <p>
                {text} <SmartLink to={link}>{linkText}</SmartLink>
              </p>
            )}
          </Row>
        ))}
      </ul>
    </section>
  )
}
