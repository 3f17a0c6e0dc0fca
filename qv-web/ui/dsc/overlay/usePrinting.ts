import { setPrinting } from 'qv-core/utilities/useIsPrinting'
import { useEffect } from 'react'
import { topPanel } from './overlayStack'
import './printing.css'

const POLL_INTERVAL = 200
/** Then what has come is printed. */
const MAX_WAIT = 30_000

/** What goes on paper: what lies over the page, or else the page itself. */
const findPrinted = () => topPanel() ?? document.querySelector('main')

/** Lists of which more is on its way. */
const loadingLists = new Set<object>()

/** Has the printing wait for a list, until the returned function is called. */
export function delayPrinting() {
  const list = {}
  loadingLists.add(list)
  return () => void loadingLists.delete(list)
}

const isReady = () => loadingLists.size === 0 && [...(findPrinted()?.querySelectorAll('img') ?? [])].every(({ complete }) => complete)

function begin() {
  findPrinted()?.classList.add('printed')
  setPrinting(true)
}

function end() {
  document.querySelector('.printed')?.classList.remove('printed')
  setPrinting(false)
}

/** Who prints by the keys gets everything, not only what has been on his screen. The browser's own menu waits for nobody. */
async function printByKey(event: KeyboardEvent) {
  const { key, ctrlKey, metaKey, shiftKey, altKey } = event
  if (key.toLowerCase() !== 'p' || !(ctrlKey || metaKey) || shiftKey || altKey || event.repeat) return
  event.preventDefault()
  const { href } = location
  const start = Date.now()
  begin()
  do await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL))
  while (!isReady() && location.href === href && Date.now() < start + MAX_WAIT)
  if (location.href === href) print()
  end()
}

/** The whole of what lies on top is printed, and nothing around it. */
export function usePrinting() {
  useEffect(() => {
    addEventListener('keydown', printByKey)
    addEventListener('beforeprint', begin)
    addEventListener('afterprint', end)
    return () => {
      removeEventListener('keydown', printByKey)
      removeEventListener('beforeprint', begin)
      removeEventListener('afterprint', end)
    }
  }, [])
}
