import { createCtx } from 'qv-core/utilities/createCtx'

// Global page flags. All other shared state lives in contexts.

interface Entry {
  open?: boolean
  url?: string
  query?: string
  voteData?: unknown
}
type Slice = Record<string, unknown>

export interface Action {
  type: string
  /** `id` or `index` names the entry that changes. The other fields are its new state. */
  id?: string
  index?: string | number
  drawerURL?: string
  query?: string
  tab?: string
  value?: boolean
  voteData?: unknown
  currentUser?: object
}

const entry = (slice: Slice, key: string) => slice[key] as Entry | undefined

const toggle = (slice: Slice, key: string) => ({ ...slice, [key]: { open: !entry(slice, key)?.open } })

const toggleById = (slice: Slice, { id = '' }: Action) => toggle(slice, id)

/** What each action changes in its slice of the state. Unknown actions change nothing. */
const REDUCERS = {
  createCard: {
    TOGGLE_CREATE_CARD: (slice: Slice, { index = '' }: Action) => toggle(slice, String(index)),
  },
  drawers: {
    OPEN_DRAWER(slice: Slice, { id = '', drawerURL }: Action) {
      const drawer = entry(slice, id)
      return { ...slice, [id]: { open: drawer?.url === drawerURL ? !drawer?.open : true, url: drawerURL } }
    },
    CLOSE_DRAWER: (slice: Slice, { id = '', drawerURL }: Action) => ({ ...slice, [id]: { open: false, url: drawerURL } }),
  },
  search: {
    SEARCH_USER_QUERY: (slice: Slice, { query }: Action) => ({ ...slice, SEARCH_USER_QUERY: { query } }),
  },
  pageUI: {
    UPDATE_PROFILE_TAB: (slice: Slice, { tab }: Action) => ({ ...slice, tab }),
    TOGGLE_POPUP: (slice: Slice, { value }: Action) => ({ ...slice, timelinePopup: value }),
    TOGGLE_SHOW_LOGIN: toggleById,
    TOGGLE_SHOW_PROFILE: toggleById,
    TOGGLE_SHOW_EDIT_SETTINGS: toggleById,
    TOGGLE_SHOW_CHAPTER_BROWSE_MENU_MOBILE: toggleById,
  },
  voting: {
    SET_VOTE_DISPLAY_STATE_ON_CARD: (slice: Slice, { id = '', voteData }: Action) => ({ ...slice, [id]: { voteData } }),
  },
  currentUser: {
    SET_CURRENT_USER: (slice: Slice | null, { currentUser }: Action) => ({ ...slice, ...currentUser }),
  },
}

export type AppState = Record<Exclude<keyof typeof REDUCERS, 'currentUser'>, Slice> & { currentUser: Slice | null }

const INITIAL_STATE: AppState = { createCard: {}, drawers: {}, search: {}, pageUI: { timelinePopup: false }, voting: {}, currentUser: null }

function reduce(state: AppState, action: Action): AppState {
  for (const [name, reducers] of Object.entries(REDUCERS) as Array<
    [keyof AppState, Record<string, (slice: never, action: Action) => Slice>]
  >)
    if (Object.hasOwn(reducers, action.type)) return { ...state, [name]: reducers[action.type](state[name] as never, action) }
  return state
}

type Thunk = (dispatch: Dispatch, getState: () => AppState) => unknown
type Dispatch = (action: Action | Thunk) => unknown

export function createAppStore(log?: typeof console.log) {
  let state = INITIAL_STATE
  const listeners = new Set<() => void>()
  const getState = () => state

  const dispatch: Dispatch = (action) => {
    if (typeof action === 'function') return action(dispatch, getState)
    const before = state
    state = reduce(state, action)
    log?.(action.type, { before, action, after: state })
    for (const listener of listeners) listener()
    return action
  }
  const subscribe = (listener: () => void) => {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }
  return { getState, dispatch, subscribe }
}

export const appStore = createAppStore(import.meta.env.DEV ? console.log : undefined)

export const [useAppStore, AppStoreProvider] = createCtx<typeof appStore>()
