// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useCurrentSection, usePages } from './sections'
import { createImmutableSetter, createRecipeSetter, createSetter } from './stateSetters'
import { useDebouncedState, useLoadingTimer, useSafeTimeout, useTimeout } from './timers'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('useTimeout', () => {
  it.each([
    ['a new timeout replaces the pending one', true, 'b'],
    ['a new timeout can run in parallel with the pending one', false, 'ab'],
  ])('%s', (_title, cancelPrevious, expected) => {
    let called = ''
    const { result } = renderHook(() => useTimeout(300, cancelPrevious))
    result.current.start(() => (called += 'a'))
    vi.advanceTimersByTime(100)
    result.current.start(() => (called += 'b'))
    expect(result.current.isRunning()).toBe(true)
    vi.advanceTimersByTime(300)
    expect([called, result.current.isRunning()]).toEqual([expected, false])
  })

  it('is cancelled when its component unmounts', () => {
    const late = vi.fn()
    const { result, unmount } = renderHook(() => ({ timer: useTimeout(), wait: useSafeTimeout() }))
    result.current.timer.start(late)
    result.current.wait(100, late)
    unmount()
    vi.runAllTimers()
    expect(late).not.toHaveBeenCalled()
  })
})

it.each([
  [200, ['done 200']],
  [500, ['shown 300', 'done 1200']],
  [1500, ['shown 300', 'done 1500']],
])('a loader does not flicker when the work takes %d ms', (duration, expected) => {
  const { result } = renderHook(() => useLoadingTimer())
  const start = Date.now()
  const events: string[] = []
  const log = (event: string) => events.push(`${event} ${Date.now() - start}`)
  result.current<string>(
    (finish) => setTimeout(() => finish('done'), duration),
    () => log('shown'),
    log,
  )
  vi.runAllTimers()
  expect(events).toEqual(expected)
})

it('the debounced value changes only after the delay', () => {
  const { result } = renderHook(() => useDebouncedState('', 300))
  const type = (text: string, wait: number) => {
    act(() => result.current[2](text))
    act(() => void vi.advanceTimersByTime(wait))
    return result.current.slice(0, 2)
  }
  expect([type('a', 200), type('ab', 200), type('abc', 300)]).toEqual([
    ['a', ''],
    ['ab', ''],
    ['abc', 'abc'],
  ])
})

describe('navigating the sections of a page', () => {
  const scrollTo = { one: vi.fn(), two: vi.fn(), three: vi.fn() }
  const pages = Object.keys(scrollTo).map((name) => ({ name, canSkip: true, showMainButton: name === 'two' }))
  it.each([
    [
      { one: false, two: false, three: false },
      { current: 'one', next: 'two', previous: 'three', page: -1, forward: 'one', back: undefined },
    ],
    [
      { one: false, two: true, three: true },
      { current: 'two', next: 'three', previous: 'one', page: 1, forward: 'three', back: 'one' },
    ],
    [
      { one: false, two: false, three: true },
      { current: 'three', next: 'one', previous: 'two', page: 2, forward: undefined, back: 'two' },
    ],
  ])('with %j on screen, navigation leads to the neighbouring sections', (on, expected) => {
    const nameOf = (scroll: unknown) => Object.entries(scrollTo).find(([, each]) => each === scroll)?.[0]
    const section = useCurrentSection(on, scrollTo)
    const page = usePages(on, scrollTo, pages)
    expect({
      current: section.current,
      next: nameOf(section.scrollToNext),
      previous: nameOf(section.scrollToPrevious),
      page: page.currentPage,
      forward: nameOf(page.goForward),
      back: nameOf(page.goBack),
    }).toEqual(expected)
    expect(page.headerPages).toEqual([true, true, false])
  })
})

describe('setters for one key of a state', () => {
  type State = { list: number[]; name: string }
  const START: State = { list: [1], name: 'a' }
  const grow = (list: number[]) => void list.push(2)

  /** One state whose setter takes a function that returns the new state, and one whose setter takes an Immer recipe. */
  function states() {
    let plain = START
    const edited = structuredClone(START)
    const setPlain = (next: (state: State) => State) => {
      plain = next(plain)
    }
    const edit = (recipe: (draft: State) => void) => recipe(edited)
    return { setPlain, edit, read: () => ({ plain, edited }) }
  }

  it('work with a setter that takes a function, and with one that takes an Immer recipe', () => {
    const { setPlain, edit, read } = states()
    createSetter<State>(setPlain, 'plain')('list', grow)
    createSetter<State>(setPlain, 'plain', 'plain')('name')((name) => `${name}b`)
    createSetter<State>(edit)('list', grow)
    createRecipeSetter<State>(edit, 'name', 'ab')
    createImmutableSetter<State>(setPlain, 'list', grow)
    expect(read()).toEqual({ plain: { list: [1, 2, 2], name: 'ab' }, edited: { list: [1, 2], name: 'ab' } })
    expect(START).toEqual({ list: [1], name: 'a' })
  })
})
