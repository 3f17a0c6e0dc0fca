import { getQueryParam } from 'qv-core/config/urls'
import { type ComponentType, use, useEffect, useEffectEvent, useMemo, useState } from 'react'
import { createPortal } from 'react-dom'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { ChevronLeftIcon, ChevronRightIcon, CloseIcon } from '../../dsc/icons'
import { CloseGuardContext, useCloseGuard } from '../../dsc/overlay/useCloseGuard'
import { useOverlay } from '../../dsc/overlay/useOverlay'
import { SidebarActionsContext, type SidebarState, SidebarStateContext } from '../../dsc/sidebar/SidebarProvider'
import { SIDEBAR_COMMENTS, SIDEBAR_COMPONENT } from '../../dsc/sidebar/sidebarTypes'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import './RightSidebar.css'
import { SIDEBAR_PANELS, type SidebarPanelProps } from './sidebarPanels'

const SLIDE_TIME = 400

/** The panel at the right edge of the page. Mounted once. */
export function RightSidebar() {
  const { t } = useTranslation()
  const { sidebarState } = use(SidebarStateContext)
  const actions = use(SidebarActionsContext)
  const { isVisible, width, options, close } = sidebarState
  const ownActions = useMemo(() => ({ ...actions, hideSidebar: close }), [actions, close])
  const { guard, leave, confirmDiscard, fields } = useCloseGuard(close, { isOpen: isVisible })
  useEffect(() => actions.setConfirmDiscard(confirmDiscard))
  const panel = useOverlay<HTMLElement>(isVisible, leave)
  useCommentsFromUrl()
  useDelayedClear(isVisible)

  const drawer = (
    <aside
      ref={panel}
      role="dialog"
      aria-modal="true"
      tabIndex={-1}
      inert={!isVisible}
      {...fields}
      className={`right-sidebar ${isVisible ? 'open' : ''} ${width}`}
    >
      <header>
        <IconButton
          className="right-sidebar-expand"
          label="Expand"
          aria-expanded={width !== 'shrink'}
          onClick={() => actions.setWidth(width === 'shrink' ? 'full' : 'shrink')}
        >
          {width === 'shrink' ? <ChevronLeftIcon /> : <ChevronRightIcon />}
        </IconButton>
        <h2>{titleOf(sidebarState)}</h2>
        <IconButton label={t('common:close_side_drawer', 'Close side drawer')} onClick={leave}>
          <CloseIcon />
        </IconButton>
      </header>
      <div id="right-sidebar-content-container">
        <div id="right-sidebar-content">
          <SidebarActionsContext value={ownActions}>
            <CloseGuardContext value={guard}>
              <Panel {...sidebarState} />
            </CloseGuardContext>
          </SidebarActionsContext>
        </div>
      </div>
    </aside>
  )
  const root = options?.usePortal ? document.getElementById(String(options.portalEl ?? 'modal-mid-root')) : null
  return root ? createPortal(drawer, root) : drawer
}

/** Panels by the name that the sidebar is opened with. */
const panels = SIDEBAR_PANELS as Record<string, { title?: string; panel: ComponentType<SidebarPanelProps> } | undefined>

function titleOf({ componentType, options, headerTitle }: SidebarState) {
  if (!componentType || componentType === SIDEBAR_COMPONENT) return ''
  return String(options?.sliderTitle || headerTitle || panels[componentType]?.title || '')
}

function Panel({ componentType, directComponent: Direct, options, passThruFunc }: SidebarState) {
  const NamedPanel = panels[componentType ?? '']?.panel
  return (
    <ErrorBoundary key={componentType}>
      {componentType === SIDEBAR_COMPONENT
        ? Direct && <Direct />
        : NamedPanel && <NamedPanel options={options} afterUpdate={passThruFunc} />}
    </ErrorBoundary>
  )
}

/** Links can open a card's comments over any page. */
function useCommentsFromUrl() {
  const { search } = useLocation()
  const { showSidebar } = use(SidebarActionsContext)
  useEffect(() => {
    const [cardUrl, commentId, replyId] = ['showComments', 'comment', 'reply'].map((name) => getQueryParam(name, search))
    if (cardUrl) showSidebar(SIDEBAR_COMMENTS, null, null, 'shrink', { cardUrl, commentId, replyId, sliderTitle: 'Comments' })
  }, [search, showSidebar])
}

/** Removes the panel once the sidebar has slid out, unless another panel was opened meanwhile. */
function useDelayedClear(isVisible: boolean) {
  const { pathname, search, state } = useLocation()
  const navigate = useNavigate()
  const { clearSidebar } = use(SidebarActionsContext)
  const [wasShown, setWasShown] = useState(false)
  if (isVisible && !wasShown) setWasShown(true)

  const clear = useEffectEvent(() => {
    clearSidebar()
    setWasShown(false)
    // If the parameter stayed in the URL, the comments would open again.
    if (getQueryParam('showComments', search) !== null) navigate(pathname, { replace: true, state })
  })
  useEffect(() => {
    if (isVisible || !wasShown) return
    const timer = setTimeout(() => clear(), SLIDE_TIME)
    return () => clearTimeout(timer)
  }, [isVisible, wasShown])
}
