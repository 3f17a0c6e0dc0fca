import type { CurrentUser } from 'qv-core/client/currentUser'
import { compact } from 'qv-core/utilities/objects'
import type { Group } from '../../group/group'

type Member = Pick<Group, '_id' | 'path' | 'currentUserIsAdmin'> & { profile?: { full_name?: string | null } | null }
export interface GroupsOfUser {
  activeGroup?: Member | null
  groups?: { results?: Member[] | null } | null
}

const NETWORK_PATH = ',root,'

const nameOf = (group: Member) => group.profile?.full_name ?? ''

/** "(Parent): Group", or only the group's name when the user isn't in the parent group. */
function nameWithParent(group: Member, groups: readonly Member[]) {
  const parentId = compact(group.path?.split(',') ?? []).at(-1) ?? 'root'
  const parent = groups.find(({ _id }) => _id === parentId)
  const parentName = parentId === 'root' ? 'ROOT' : parent && nameOf(parent)
  return parentName === undefined ? nameOf(group) : `(${parentName}): ${nameOf(group)}`
}

/** The groups in which the user may create a subgroup. The first is the default. */
export function listParentGroups(user: GroupsOfUser | CurrentUser | null | undefined) {
  const groups: readonly Member[] = user?.groups?.results ?? []
  const administered = groups.filter(({ currentUserIsAdmin }) => currentUserIsAdmin)
  const defaultGroup = administered.find(({ _id }) => _id === user?.activeGroup?._id) ?? administered[0]
  const network = compact([defaultGroup, ...administered]).find(({ path }) => path === NETWORK_PATH)
  const others = administered.filter((group) => group !== defaultGroup && group !== network)
  const paths = others.map(({ path }) => path)
  return {
    defaultId: defaultGroup?._id,
    entries: [
      ...(defaultGroup ? [{ value: defaultGroup._id, text: `ACTIVE: ${nameOf(defaultGroup)}` }] : []),
      ...others
        .toSorted((one, other) => paths.indexOf(one.path) - paths.indexOf(other.path))
        .map((group) => ({ value: group._id, text: nameWithParent(group, groups) })),
      ...(network
        ? [
            { value: network._id, text: `+ New (${nameOf(network)}) Network` },
            { value: '', text: '+ New Root Group' },
          ]
        : []),
    ],
  }
}
