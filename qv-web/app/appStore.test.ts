import { expect, it } from 'vitest'
import { type Action, type AppState, createAppStore } from './appStore'

const drawer = (drawerURL: string) => ({ type: 'OPEN_DRAWER', id: 'd', drawerURL })

it.each([
  [[drawer('/a')], { drawers: { d: { open: true, url: '/a' } } }],
  [[drawer('/a'), drawer('/a')], { drawers: { d: { open: false, url: '/a' } } }],
  [[drawer('/a'), drawer('/b')], { drawers: { d: { open: true, url: '/b' } } }],
  [[drawer('/a'), { ...drawer('/a'), type: 'CLOSE_DRAWER' }], { drawers: { d: { open: false, url: '/a' } } }],
  [[{ type: 'TOGGLE_CREATE_CARD', index: 2 }], { createCard: { 2: { open: true } } }],
  [[{ type: 'TOGGLE_SHOW_LOGIN', id: 'showLogin' }], { pageUI: { timelinePopup: false, showLogin: { open: true } } }],
  [[{ type: 'SEARCH_USER_QUERY', query: 'ada' }], { search: { SEARCH_USER_QUERY: { query: 'ada' } } }],
  [[{ type: 'SET_CURRENT_USER', currentUser: { _id: 'u' } }], { currentUser: { _id: 'u' } }],
] as Array<[Action[], Partial<AppState>]>)('the actions %j change the state to %j', (actions, expected) => {
  const store = createAppStore()
  const before = store.getState()
  for (const action of actions) store.dispatch(action)
  expect(store.getState()).toEqual({ ...before, ...expected })
})

it('the app store accepts thunks, notifies subscribers, and ignores unknown actions', () => {
  const store = createAppStore()
  const before = store.getState()
  let notifications = 0
  const leave = store.subscribe(() => notifications++)
  store.dispatch({ type: 'toString' })
  expect(store.getState()).toBe(before)
  store.dispatch((dispatch, getState) => dispatch({ type: 'TOGGLE_POPUP', value: !getState().pageUI.timelinePopup }))
  leave()
  store.dispatch({ type: 'TOGGLE_POPUP', value: false })
  expect(notifications).toBe(2)
})
