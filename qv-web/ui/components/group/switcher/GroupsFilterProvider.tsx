import { createContext, type ReactNode, useMemo, useReducer } from 'react'

export interface GroupsFilterState {
  groupSelectMode: string
  /** Group ids. */
  groupsFilter: readonly string[]
}

const INITIAL_STATE: GroupsFilterState = { groupSelectMode: 'single', groupsFilter: [] }

type Action =
  | { type: 'ADD_GROUPS_FILTER' | 'DELETE_GROUPS_FILTER'; group: string }
  | { type: 'SET_GROUPS_FILTER'; groups: readonly string[] }
  | { type: 'SET_GROUP_SELECT'; mode: string }

function reduceGroupsFilter(state: GroupsFilterState, action: Action): GroupsFilterState {
  const { groupsFilter } = state
  switch (action.type) {
    case 'ADD_GROUPS_FILTER':
      return { ...state, groupsFilter: [...groupsFilter, action.group] }
    case 'DELETE_GROUPS_FILTER':
      return { ...state, groupsFilter: groupsFilter.filter((id) => id !== action.group) }
    case 'SET_GROUPS_FILTER':
      return { ...state, groupsFilter: action.groups }
    case 'SET_GROUP_SELECT':
      return { ...state, groupSelectMode: action.mode }
  }
}

interface GroupsFilterActions {
  addGroupsFilter(group: string): void
  deleteGroupsFilter(group: string): void
  setGroupsFilter(groups: readonly string[]): void
  setGroupSelect(mode: string): void
}

export const GroupsFilterStateContext = createContext<{ groupState: GroupsFilterState }>({ groupState: INITIAL_STATE })
export const GroupsFilterActionsContext = createContext<GroupsFilterActions>(null!)

/** The groups by which the user filters lists. */
export function GroupsFilterProvider({ children }: { children: ReactNode }) {
  const [groupState, dispatch] = useReducer(reduceGroupsFilter, INITIAL_STATE)
  const state = useMemo(() => ({ groupState }), [groupState])
  const actions = useMemo<GroupsFilterActions>(
    () => ({
      addGroupsFilter: (group) => dispatch({ type: 'ADD_GROUPS_FILTER', group }),
      deleteGroupsFilter: (group) => dispatch({ type: 'DELETE_GROUPS_FILTER', group }),
      setGroupsFilter: (groups) => dispatch({ type: 'SET_GROUPS_FILTER', groups }),
      setGroupSelect: (mode) => dispatch({ type: 'SET_GROUP_SELECT', mode }),
    }),
    [],
  )
  return (
    <GroupsFilterStateContext value={state}>
      <GroupsFilterActionsContext value={actions}>{children}</GroupsFilterActionsContext>
    </GroupsFilterStateContext>
  )
}
