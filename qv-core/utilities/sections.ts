import { createRef, type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import { scrollBehavior } from './prefersReducedMotion'

type Refs = Record<string, RefObject<HTMLElement | null>>
type ScrollTo = Record<string, (smooth?: boolean, options?: ScrollIntoViewOptions) => void>
type Visible = Record<string, boolean>

export const createRefsByName = <Element extends HTMLElement>(names: readonly string[]) =>
  Object.fromEntries(names.map((name) => [name, createRef<Element>()]))

export const createRefsByIndex = <Element extends HTMLElement>(list: readonly unknown[]) =>
  Object.fromEntries(list.map((_, index) => [index, createRef<Element>()]))

/** Tracks which sections of a page are on screen, and returns functions that scroll to them. */
export function useSections(refs: Refs, options?: IntersectionObserverInit, observeImmediately = true) {
  const [on, setOn] = useState<Visible>(() => Object.fromEntries(Object.keys(refs).map((name) => [name, false])))
  const latest = useRef({ refs, options })
  latest.current = { refs, options }

  const { observe, unobserve } = useMemo(() => {
    let observer: IntersectionObserver | undefined
    const unobserve = () => observer?.disconnect()
    const observe = () => {
      unobserve()
      const { refs, options } = latest.current
      const names = new Map(Object.entries(refs).flatMap(([name, { current }]) => (current ? [[current as Element, name]] : [])))
      observer = new IntersectionObserver(
        (entries) =>
          setOn((on) => ({ ...on, ...Object.fromEntries(entries.map((entry) => [names.get(entry.target), entry.isIntersecting])) })),
        { rootMargin: '0px', threshold: 0.1, ...options },
      )
      for (const element of names.keys()) observer.observe(element)
    }
    return { observe, unobserve }
  }, [])

  const previousNames = useRef<string>(undefined)
  useEffect(() => {
    const names = JSON.stringify(Object.keys(refs).filter((name) => refs[name].current))
    if (names === previousNames.current) return
    previousNames.current = names
    unobserve()
    if (observeImmediately) observe()
  })
  useEffect(() => unobserve, [unobserve])

  const scrollTo: ScrollTo = Object.fromEntries(
    Object.entries(refs).map(([name, ref]) => [
      name,
      (smooth = true, options) => ref.current?.scrollIntoView({ behavior: smooth ? scrollBehavior() : 'instant', ...options }),
    ]),
  )
  return { on, scrollTo, observe, unobserve }
}

export interface Page {
  name: string
  canSkip: boolean
  showMainButton: boolean
}

export const pagesFromRefs = (refs: Refs): Page[] => Object.keys(refs).map((name) => ({ name, canSkip: false, showMainButton: false }))

const doNothing = () => {}

/** Navigation between the pages of a form that are laid out below each other. */
export function usePages(on: Visible, scrollTo: ScrollTo, pages: readonly Page[]) {
  const currentPage = pages.findIndex((page) => on[page.name])
  return {
    currentPage,
    currentPageName: pages[currentPage]?.name,
    goForward: currentPage < pages.length - 1 ? scrollTo[pages[currentPage + 1].name] : doNothing,
    goBack: currentPage > 0 ? scrollTo[pages[currentPage - 1].name] : doNothing,
    headerPages: pages.map((page, index) => page.canSkip && index < pages.length - 1),
    footerPages: pages.map((page) => page.showMainButton),
  }
}

/** Navigation between sections that wraps around at both ends. */
export function useCurrentSection(on: Visible, scrollTo: ScrollTo) {
  const names = Object.keys(on)
  const index = Math.max(
    names.findIndex((name) => on[name]),
    0,
  )
  const to = (next: number): ScrollTo[string] => scrollTo[names[(next + names.length) % names.length]]
  return {
    current: names[index],
    isFirst: index === 0,
    isLast: index === names.length - 1,
    scrollToNext: to(index + 1),
    scrollToPrevious: to(index - 1),
  }
}
