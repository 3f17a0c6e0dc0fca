import { expect, test } from 'vitest'
import { marks } from '../card/marks'
import { participants, threads } from '../conversation/thread'
import { connections } from '../people/connection'
import { groups, memberships, pair, type Standing, users } from '../records'
import { openDatabase } from '../store/database'
import { isHiddenAt, listedAt } from '.'

const PEOPLE = ['ann', 'ben', 'cleo', 'dora', 'amy', 'ada', 'bob', 'carl', 'guest', 'boss']
const GROUPS = ['open', 'class', 'below', 'secret']

/** A small town in which everything is as chance would have it. */
function settleTown(seed: number) {
  let state = seed
  const chance = (share: number) => {
    state = (state * 16807) % 2147483647
    return state / 2147483647 < share
  }
  const oneOf = <Item>(items: readonly Item[]) => items.find(() => chance(1 / items.length)) ?? items[0]!
  openDatabase(':memory:')
  for (const [place, _id] of PEOPLE.entries()) {
    const isChild = place > 3 && place < 8
    users.insert({
      _id,
      type: isChild ? 'child' : _id === 'guest' ? 'ephemeral' : 'normal',
      profile: { simple: { name: _id } },
      created: 0,
      guardian: isChild && chance(0.8) ? oneOf(PEOPLE.slice(0, 4)) : null,
      guardianCode: isChild && chance(0.2) ? 'CODE' : null,
      accountStatus: chance(0.1) ? 'inactive' : 'active',
      isUserSuperAdmin: _id === 'boss' && chance(0.5),
    })
  }
  const levels = { open: 'public', class: 'private', below: 'private', secret: 'secret' } as const
  for (const _id of GROUPS)
    groups.insert({
      _id,
      username: _id,
      parentGroup: _id === 'below' ? 'class' : null,
      profile: {},
      shelf: null,
      created: 0,
      active: 0,
      settings: { protectionLevel: levels[_id as 'open'], approvalRequired: true },
    })
  const standings: Standing[] = ['admin', 'member', 'member', 'member', 'requested']
  for (const group of GROUPS)
    for (const user of PEOPLE)
      if (chance(0.5))
        memberships.insert({
          _id: pair(group, user),
          group,
          user,
          standing: oneOf(standings),
          walkedIn: chance(0.3) || undefined,
          since: 0,
        })
  for (const user of PEOPLE)
    for (const other of PEOPLE) {
      if (user < other && chance(0.1))
        for (const [one, two] of [
          [user, other],
          [other, user],
        ] as const)
          connections.insert({ _id: pair(one, two), user: one, other: two, status: 'connected' })
      if (user !== other && chance(0.05)) marks.insert({ kind: 'block', user, target: other, at: 0 } as never)
    }
  for (const thread of ['a', 'b', 'c']) {
    threads.insert({ _id: thread, group: chance(0.2) ? 'open' : null } as never)
    for (const user of PEOPLE) if (chance(0.3)) participants.insert({ _id: pair(thread, user), thread, user, since: '', read: null })
  }
}

test('lists of members and guests name exactly those whom no rule hides', () => {
  const counts = { listed: 0, hidden: 0 }
  for (let seed = 1; seed <= 60; seed++) {
    settleTown(seed)
    for (const viewer of [undefined, ...PEOPLE.map((id) => users.get(id))])
      for (const group of groups.list()) {
        const where = { group: group._id, standing: ['admin', 'member'] }
        const members = memberships.list(where, { order: 'user' }).map(({ user }) => user)
        for (const place of [{ group }, {}]) {
          const listed = [...memberships.walk({ where, ...listedAt(viewer, place), order: 'user' })].map(({ user }) => user)
          const isOpen = (id: string) => users.get(id)?.accountStatus === 'active' && !isHiddenAt(viewer, id, place)
          const at = `${seed} ${viewer?._id} ${group._id}: `
          expect(at + listed).toBe(at + members.filter(isOpen))
          counts.listed += listed.length
          counts.hidden += members.length - listed.length
        }
      }
  }
  // Chance has put many on both sides.
  expect(Math.min(...Object.values(counts))).toBeGreaterThan(1000)
})
