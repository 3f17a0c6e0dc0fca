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
  /** "div" where the place in the list is somebody else's. */
  element?: 'li' | 'div'
  name?: string | null
  picture?: string | null
  isPerson?: boolean
  /** Beside the name. */
  mark?: ReactNode
  /** Below the name. */
  children?: ReactNode
  /** Where the row leads, or what a press on it does. */
  to?: string
  onPress?(): void
  onClick?(): void
  menu?: MenuItem[]
  /** The list holds nothing but what the viewer follows: its rows have the quiet menu button. */
  connected?: boolean
  isFollowed?: boolean
  matchData?: MatchData | null
  extraItemClass?: string
}

/** Somebody or something in a list, with what can be done about it. */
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
