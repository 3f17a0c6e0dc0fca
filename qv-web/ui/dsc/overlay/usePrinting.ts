import { useEffect } from 'react'
import { topPanel } from './openOverlays'
import './printing.css'

const mark = () => (topPanel() ?? document.querySelector('main'))?.classList.add('printed')
const unmark = () => document.querySelector('.printed')?.classList.remove('printed')

/** Marks what goes on paper: what lies over the page, or else the page itself. */
export function usePrinting() {
  useEffect(() => {
    addEventListener('beforeprint', mark)
    addEventListener('afterprint', unmark)
    return () => {
      removeEventListener('beforeprint', mark)
      removeEventListener('afterprint', unmark)
    }
  }, [])
}
