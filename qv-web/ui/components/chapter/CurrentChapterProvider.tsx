import { createContext, type ReactNode, use, useEffect, useMemo, useRef, useState } from 'react'
import { useParams } from 'react-router'

interface CurrentChapter {
  /** URL of the chapter that is being read. */
  currentChapter?: string
  /** Whether the last change of the chapter should be animated. */
  isAnimating: boolean
}

interface CurrentChapterActions {
  setCurrentChapter(url: string, isAnimating?: boolean): void
  setCurrentChapterAndScrollToIt(url: string, isAnimating?: boolean): void
}

const CurrentChapterContext = createContext<CurrentChapter & CurrentChapterActions>({
  isAnimating: false,
  setCurrentChapter() {},
  setCurrentChapterAndScrollToIt() {},
})

export const useCurrentChapter = () => use(CurrentChapterContext)

export const chapterElementId = (url: string | null | undefined) => `chapter-${url || 'default'}`

interface CurrentChapterProviderProps {
  /** The path of the book. */
  bookPath: string
  /** The chapter to show if the URL doesn't contain one. */
  firstChapter?: string | null
  children: ReactNode
}

/** Provides the chapter that is being read, and keeps the URL up to date. */
export function CurrentChapterProvider({ bookPath, firstChapter, children }: CurrentChapterProviderProps) {
  const { chapterId } = useParams()
  const getInitialState = () => ({ chapterId, currentChapter: chapterId ?? firstChapter ?? undefined, isAnimating: false })
  const [state, setState] = useState(getInitialState)
  if (state.chapterId !== chapterId) setState(getInitialState)
  const { currentChapter, isAnimating } = state
  useUrlUpdates(currentChapter && `${bookPath}/${currentChapter}`)

  const actions = useMemo<CurrentChapterActions>(() => {
    const setCurrentChapter = (url: string, isAnimating = true) =>
      setState((state) => (state.currentChapter === url ? state : { ...state, currentChapter: url, isAnimating }))
    return {
      setCurrentChapter,
      setCurrentChapterAndScrollToIt(url, isAnimating) {
        setCurrentChapter(url, isAnimating)
        document.getElementById(chapterElementId(url))?.scrollIntoView()
      },
    }
  }, [])
  const value = useMemo(() => ({ currentChapter, isAnimating, ...actions }), [currentChapter, isAnimating, actions])
  return <CurrentChapterContext value={value}>{children}</CurrentChapterContext>
}

/** The minimum time between two changes of the URL, in ms. Browsers limit how often it can be changed. */
const MIN_INTERVAL = 500

/** Updates the URL while scrolling without notifying the router, as this isn't a navigation. */
function useUrlUpdates(path: string | undefined) {
  const lastChange = useRef(0)
  useEffect(() => {
    if (!path) return
    const change = () => {
      if (location.pathname === path) return
      lastChange.current = Date.now()
      history.replaceState(history.state, '', path)
    }
    const delay = lastChange.current + MIN_INTERVAL - Date.now()
    if (delay <= 0) return change()
    const timer = setTimeout(change, delay)
    return () => clearTimeout(timer)
  }, [path])
}
