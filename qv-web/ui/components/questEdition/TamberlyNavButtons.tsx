import { APP_CONFIG } from 'qv-core/config/appConfig'
import type { SecondaryNavigationItem } from 'qv-core/config/schema'
import { getQueryParam } from 'qv-core/config/urls'
import { usageMetrics } from 'qv-core/services/metrics'
import { type ReactNode, useEffect } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { FlagIcon, SmileIcon, TrophyIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import { lazyScreen } from '../generic/lazyScreen'
import { isNavItemEnabled } from '../navigation/navItems'
import { HERO_MODAL } from './modalOptions'
import './TamberlyNavButtons.css'

const SimpleProfile = lazyScreen(() => import('./SimpleProfile'))

const { main_quest_url } = APP_CONFIG.public
const MAIN_QUEST = main_quest_url ? `/quest/${main_quest_url}` : '/my-quests'

const count = (event: string) => usageMetrics.publishCount(`tamberly-nav-open-${event}`, 1)

/** The quest edition's buttons in the navigation bar. The configuration determines which ones are shown. */
export function TamberlyNavButtons() {
  const { pathname } = useLocation()
  const { newModal } = useModal()
  useHeroEditorFromUrl()

  const isTreasures = pathname === '/treasures'
  return (
    <>
      <EditionButton item="treasures" label="Treasures" to="/treasures" isActive={isTreasures} onClick={() => count('treasure-chest')}>
        <TrophyIcon size={34} color="#ffbd06" />
      </EditionButton>
      <EditionButton item="myQuests" label="My quests" to={MAIN_QUEST} isActive={!isTreasures} onClick={() => count('my-quests')}>
        <FlagIcon size={34} color="#219653" />
      </EditionButton>
      <EditionButton
        item="simpleProfile"
        label="My hero"
        onClick={() => {
          count('simple-profile')
          newModal(<SimpleProfile />, HERO_MODAL)
        }}
      >
        <SmileIcon size={34} />
      </EditionButton>
    </>
  )
}

interface EditionButtonProps {
  item: SecondaryNavigationItem
  label: string
  to?: string
  isActive?: boolean
  onClick(): void
  children: ReactNode
}

function EditionButton({ item, label, to, isActive, ...props }: EditionButtonProps) {
  const isMobile = isNavItemEnabled(item, 'mobile')
  const isDesktop = isNavItemEnabled(item, 'desktop')
  if (!isMobile && !isDesktop) return null

  const layout = isMobile && isDesktop ? '' : isMobile ? 'mobile-only' : 'desktop-only'
  const shared = {
    ...props,
    'aria-label': label,
    title: label,
    className: `tamberly-nav-btn ${isActive ? 'tamberly-nav-btn-active' : ''} ${layout}`,
  }
  return to ? <Link {...shared} to={to} /> : <button {...shared} type="button" />
}

const hasEditorParam = (search: string) => getQueryParam('profile-editor', search) === 'open'

/** Keeps the hero editor open as long as the URL asks for it, such as after a sign-up. Closing the editor leaves that URL. */
function useHeroEditorFromUrl() {
  const isEditorOpen = hasEditorParam(useLocation().search)
  const navigate = useNavigate()
  const { newModal } = useModal()

  // biome-ignore lint/correctness/useExhaustiveDependencies: only the URL opens and closes the editor
  useEffect(() => {
    if (!isEditorOpen) return
    const leave = () => void (hasEditorParam(window.location.search) && navigate('/my-quests'))
    const options = { ...HERO_MODAL, className: `${HERO_MODAL.className} full-screen` }
    return newModal(<SimpleProfile openInEditMode randomize onLeave={leave} />, options).close
  }, [isEditorOpen])
}
