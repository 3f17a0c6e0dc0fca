import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { CheckmarkIcon, PlusIcon } from '../../dsc/icons'
import { Row, RowButton, RowLink } from '../../dsc/list/Row'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import type { MenuItem } from '../../dsc/menu/menuItem'
import './CommunityRow.css'
import { describeMatch, type MatchData } from './describeMatch'
import { MatchReasons } from './MatchReasons'

export interface CommunityRowProps {
  /** "div" if the caller renders the list item. */
  element?: 'li' | 'div'
  name?: string | null
  picture?: string | null
  isPerson?: boolean
  /** Beside the name. */
  mark?: ReactNode
  /** Below the name. */
  children?: ReactNode
  /** Where the row leads, or what a click does. */
  to?: string
  onPress?(): void
  onClick?(): void
  menu?: MenuItem[]
  /** The viewer follows everything in the list, so the menu buttons needn't show it. */
  connected?: boolean
  isFollowed?: boolean
  matchData?: MatchData | null
  extraItemClass?: string
}

/** A list row for a person, group or card, with its actions. */
export function CommunityRow(props: CommunityRowProps) {
  const { name, picture, isPerson = false, mark, children, to, onPress, onClick, matchData, extraItemClass, element = 'li' } = props
  function press() {
    onClick?.()
    onPress?.()
  }
  const title = (
    <>
      {name} {mark}
    </>
  )
  return (
    <Row element={element} className={extraItemClass} avatar={{ name, picture, isPerson }} end={<RowMenu {...props} />}>
      {to ? (
        <RowLink to={to} onClick={onClick}>
          {title}
        </RowLink>
      ) : onPress ? (
        <RowButton onClick={press}>{title}</RowButton>
      ) : (
        <strong dir="auto">{title}</strong>
      )}
      {children}
      {matchData && <MatchLine matchData={matchData} />}
    </Row>
  )
}

function RowMenu({ menu = [], connected, isFollowed }: CommunityRowProps) {
  const { t } = useTranslation()
  if (menu.length === 0) return null
  if (connected) return <DropdownMenu menuList={menu} />
  return (
    <DropdownMenu
      menuList={menu}
      buttonClass={`community-row-button ${isFollowed ? 'followed' : ''}`.trimEnd()}
      ariaLabel={t('common:imports.qvWeb.ui.dsc.menu.DropdownMenu.label', 'Menu')}
      menuYOffsetOverride={4}
    >
      {isFollowed ? <CheckmarkIcon size={18} /> : <PlusIcon size={18} />}
    </DropdownMenu>
  )
}

function MatchLine({ matchData }: { matchData: MatchData }) {
  const { t } = useTranslation()
  const { percentage, reasons } = describeMatch(matchData)
  return (
    <p className="community-row-match">
      {percentage}% {t('common:imports.qvWeb.ui.components.community.matched', 'matched')}
      {reasons.length > 0 && (
        <>
          {' for '}
          <MatchReasons reasons={reasons} />
        </>
      )}
    </p>
  )
}
