import { expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { participants, threads } from '../conversation/threadRecords'
import { rsvps } from '../event/eventLists'
import { connections } from '../people/connection'
import { openDatabase } from '../store/database'
import { cardRoles, cards, groups, memberships, pairId, users } from '../store/records'
import { isGroupAdmin, isHiddenAt, type Viewer, type VisibilityScope, visiblePeopleAt } from '.'

const ADULTS = ['ann', 'ben', 'cleo', 'dora', 'boss']
const CHILDREN = ['ada', 'amy', 'bob', 'carl', 'guest']
const PEOPLE = [...ADULTS, ...CHILDREN]
const GROUPS = ['school', 'class', 'choir', 'fair']
const EVENTS = [...GROUPS, 'nowhere']

/** Fills the database with random people, groups and relations. */
function fillRandomly(seed: number) {
  let state = seed
  const chance = (share: number) => {
    state = (state * 16807) % 2147483647
    return state / 2147483647 < share
  }
  const oneOf = <Item>(items: readonly Item[]) => items.find((_, index) => chance(1 / (items.length - index)))!
  // How likely people are to share a group or be connected. It differs between the runs.
  const relationRate = oneOf([0.1, 0.3, 0.6])
  openDatabase(':memory:')
  for (const _id of PEOPLE)
    users.insert({
      _id,
      type: ADULTS.includes(_id) ? 'normal' : _id === 'guest' ? 'ephemeral' : 'child',
      profile: chance(0.8) ? { simple: { name: _id } } : {},
      created: 0,
      guardian: CHILDREN.includes(_id) && chance(0.8) ? oneOf(ADULTS) : null,
      guardianCode: chance(0.2) ? 'CODE' : null,
      accountStatus: oneOf(['active', 'active', 'active', undefined, 'inactive']),
      isUserSuperAdmin: _id === 'boss' && chance(0.3),
    })
  for (const [index, _id] of GROUPS.entries()) {
    groups.insert({
      _id,
      username: _id,
      parentGroup: chance(0.5) ? (GROUPS[index - 1] ?? null) : null,
      profile: {},
      shelf: null,
      created: 0,
      active: 0,
      settings: { protectionLevel: oneOf(['public', 'private', 'secret', undefined]), approvalRequired: chance(0.7) },
    })
    for (const user of PEOPLE)
      if (chance(relationRate))
        memberships.insert({
          _id: pairId(_id, user),
          group: _id,
          user,
          standing: oneOf(['admin', 'member', 'member', 'member', 'member', 'invited', 'requested']),
          walkedIn: oneOf([undefined, false, true]),
          since: 0,
        })
  }
  for (const _id of EVENTS) {
    cards.insert({ _id, url: _id, type: 'event', group: groups.get(_id)?._id ?? null, author: oneOf(PEOPLE) } as never)
    for (const user of PEOPLE) {
      rsvps.insert({ card: _id, user, status: 'GOING', at: '' })
      if (chance(0.05)) cardRoles.insert({ _id: pairId(_id, user), card: _id, user, role: oneOf(['admin', 'view']) } as never)
    }
  }
  for (const user of PEOPLE)
    for (const other of PEOPLE) {
      const status = oneOf(['connected', 'requested'])
      if (user < other && chance(relationRate / 3))
        for (const [one, two] of [
          [user, other],
          [other, user],
        ] as const)
          connections.insert({ _id: pairId(one, two), user: one, other: two, status } as never)
      if (user !== other && chance(0.05)) setMark('block', user, other)
    }
  for (const thread of ['a', 'b', 'c']) {
    threads.insert({ _id: thread, group: chance(0.5) ? 'school' : null } as never)
    for (const user of PEOPLE) if (chance(0.5)) participants.insert({ _id: pairId(thread, user), thread, user, since: '', read: null })
  }
}

interface Named {
  user: string
}

test("lists of members and guests contain exactly the people who aren't hidden from the viewer", () => {
  const counts = { listed: 0, hidden: 0 }
  function compare(viewer: Viewer, scope: VisibilityScope, everybody: Named[], listed: Named[]) {
    const listsDeactivated = scope.group !== undefined && isGroupAdmin(viewer, scope.group)
    const isVisible = ({ user }: Named) =>
      (listsDeactivated || users.get(user)?.accountStatus !== 'inactive') && !isHiddenAt(viewer, user, scope)
    const format = (list: Named[]) => `${viewer?._id} at ${(scope.card ?? scope.group)?._id}: ${list.map(({ user }) => user)}`
    expect(format(listed)).toBe(format(everybody.filter(isVisible)))
    counts.listed += listed.length
    counts.hidden += everybody.length - listed.length
  }
  for (let seed = 1; seed <= 60; seed++) {
    fillRandomly(seed)
    for (const viewer of [undefined, ...users.list()]) {
      for (const group of groups.list()) {
        const members = { where: { group: group._id, standing: ['admin', 'member'] }, order: 'user' }
        compare(
          viewer,
          { group },
          [...memberships.walk(members)],
          [...memberships.walk({ ...members, ...visiblePeopleAt(viewer, { group }) })],
        )
      }
      // The events also have guests who belong to none of the groups.
      for (const card of cards.list()) {
        const guests = { where: { card: card._id }, order: 'user' }
        compare(viewer, { card }, [...rsvps.walk(guests)], [...rsvps.walk({ ...guests, ...visiblePeopleAt(viewer, { card }) })])
      }
    }
  }
  // The random data has to contain many listed and many hidden people.
  expect(Math.min(...Object.values(counts))).toBeGreaterThan(10_000)
})
