import { setPrinting } from 'qv-core/utilities/useIsPrinting'
import { useEffect } from 'react'
import { topPanel } from './overlayStack'
import './printing.css'

const POLL_INTERVAL = 200
/** How long to wait for lists and pictures, in ms. Then whatever has loaded is printed. */
const MAX_WAIT = 30_000

/** What to print: the top overlay, or otherwise the page. */
const findPrintTarget = () => topPanel() ?? document.querySelector('main')

/** Lists that are still loading. */
const loadingLists = new Set<object>()

/** Makes printing wait for a list, until the returned function is called. */
export function delayPrinting() {
  const list = {}
  loadingLists.add(list)
  return () => void loadingLists.delete(list)
}

const isReady = () => loadingLists.size === 0 && [...(findPrintTarget()?.querySelectorAll('img') ?? [])].every(({ complete }) => complete)

function beginPrinting() {
  findPrintTarget()?.classList.add('printed')
  setPrinting(true)
}

function endPrinting() {
  document.querySelector('.printed')?.classList.remove('printed')
  setPrinting(false)
}

/** On a Mac, Ctrl+P moves the cursor up. */
const MODIFIER = navigator.platform.startsWith('Mac') ? 'metaKey' : 'ctrlKey'

/** Printing by keyboard waits until whole lists and their pictures have loaded. The browser's own print command can't be delayed. */
async function printByKey(event: KeyboardEvent) {
  const { key, shiftKey, altKey } = event
  if (key.toLowerCase() !== 'p' || !event[MODIFIER] || shiftKey || altKey || event.repeat) return
  event.preventDefault()
  const { href } = location
  const start = Date.now()
  beginPrinting()
  do await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL))
  while (!isReady() && location.href === href && Date.now() < start + MAX_WAIT)
  if (location.href === href) print()
  endPrinting()
}

/** Prints the whole top overlay or page, and nothing around it. */
export function usePrinting() {
  useEffect(() => {
    addEventListener('keydown', printByKey)
    addEventListener('beforeprint', beginPrinting)
    addEventListener('afterprint', endPrinting)
    return () => {
      removeEventListener('keydown', printByKey)
      removeEventListener('beforeprint', beginPrinting)
      removeEventListener('afterprint', endPrinting)
    }
  }, [])
}
