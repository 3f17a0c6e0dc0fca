import type { TFunction } from 'i18next'
import type { MembershipAction, SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import type { MenuItem } from 'qv-web/ui/dsc/menu/menuItem'
import { expect, test, vi } from 'vitest'
import { type CardRowOperations, getCardRowMenu } from './cardRowMenu'
import { getConnectAction, isConnectedOrFollowing } from './connectAction'
import { describeMatch } from './describeMatch'
import { buildSocialMenuItems } from './socialMenu'
import { getSocialPages } from './socialPages'

const t = ((_key: string, english: string) => english) as TFunction
const titles = (menu: MenuItem[]) => menu.map(({ title }) => title)
const press = (menu: MenuItem[], title: string) => menu.find((entry) => entry.title === title)?.onClick?.('', title)

const socialMenu = (socialActionsAllowed?: SocialAction[]) => {
  const operations = { message: vi.fn(), updateConnection: vi.fn(), report: vi.fn(), openQuickMenu: vi.fn() }
  const person = { _id: 'ben', socialActionsAllowed }
  return { operations, person, menu: buildSocialMenuItems(person, operations, t) }
}

test.each<[SocialAction[] | undefined, string[], string | undefined]>([
  [undefined, ['Report'], undefined],
  [['follow'], ['Report'], undefined],
  [['requestConnection', 'message'], ['Message', 'Connect', 'Report'], 'requestConnection'],
  [['cancelRequestConnection'], ['Cancel request', 'Report'], 'cancelRequestConnection'],
  [['acceptConnection', 'rejectConnection'], ['Accept request', 'Report'], 'acceptConnection'],
  [['requestConnection', 'disconnect'], ['Disconnect', 'Report'], 'requestConnection'],
])('if a person allows %j, their menu has the entries %j and the connect button does %s', (allowed, offered, action) => {
  expect(titles(socialMenu(allowed).menu)).toEqual(offered)
  expect(getConnectAction({ socialActionsAllowed: allowed })).toBe(action)
})

test.each<[SocialAction[], string, SocialAction[]]>([
  [['acceptConnection', 'rejectConnection', 'message'], 'Accept request', ['rejectConnection', 'message', 'disconnect']],
  [['disconnect', 'follow'], 'Disconnect', ['follow', 'requestConnection']],
])('with %j allowed, choosing "%s" changes the allowed actions to %j', (allowed, title, afterwards) => {
  const { operations, person, menu } = socialMenu(allowed)
  press(menu, title)
  expect(operations.updateConnection).toHaveBeenCalledWith(person, allowed[0], afterwards)
})

test('a person is reported only after the user has chosen a reason and whether to block them', () => {
  const { operations, person, menu } = socialMenu()
  press(menu, 'Report')
  press(operations.openQuickMenu.mock.lastCall![1], "It's suspicious or spam")
  expect(operations.report).not.toHaveBeenCalled()
  press(operations.openQuickMenu.mock.lastCall![1], "Report, but don't block")
  expect(operations.report).toHaveBeenCalledExactlyOnceWith(person, "It's suspicious or spam", false)
})

test.each<[SocialAction[] | undefined, boolean]>([
  [['disconnect'], true],
  [['unfollow', 'requestConnection'], true],
  [['follow'], false],
  [undefined, false],
])('with %j allowed, a person counts as connected or followed: %s', (socialActionsAllowed, expected) => {
  expect(isConnectedOrFollowing({ socialActionsAllowed })).toBe(expected)
})

test.each<[MembershipAction[], string[]]>([
  [['follow'], ['View page', 'Follow']],
  [['unsubscribe'], ['View page', 'Unsubscribe']],
  [['openJoin'], ['View page', 'Join Group']],
  [
    ['cancelJoinRequest', 'memberJoin'],
    ['View page', 'Join Request Pending'],
  ],
  [
    ['memberJoin', 'adminJoin'],
    ['View page', 'Request Membership', 'Request Admin Role'],
  ],
])('a card that allows %j has the menu %j', (cardActionsAllowed, offered) => {
  expect(titles(getCardRowMenu({ cardActionsAllowed, shortCode: 'BATS' }, '/s/bats', {} as CardRowOperations, t))).toEqual(offered)
})

test('after unsubscribing from a card the viewer can subscribe again', () => {
  const follow = vi.fn()
  const cardActionsAllowed: MembershipAction[] = ['unsubscribe', 'exitMembership']
  press(getCardRowMenu({ cardActionsAllowed, shortCode: null }, undefined, { follow, requestAccess: vi.fn() }, t), 'Unsubscribe')
  expect(follow).toHaveBeenCalledWith(true, ['exitMembership', 'subscribe'])
})

const score = (prompt: string, value: number, customText?: string) => ({ score: value, field: { prompt, customText } })

test.each([
  [[], []],
  [[score('Birds', 0.4), score('Boats', 0)], ['Birds']],
  [
    [score('Birds', 0.9), score('Boats', 0.2, 'Anything that floats'), score('Music', 0.5)],
    ['Anything that floats', 'Music'],
  ],
])('a match with the scores %j gives the reasons %j', (featureScores, reasons) => {
  expect(describeMatch({ precision: 0.846, featureScores })).toEqual({ percentage: 85, reasons })
})

test('the links to social networks on a profile are made from a user name or a full URL', () => {
  const stored = {
    facebookProfile: 'anna.meyer',
    twitterProfile: '@anna',
    instagramProfile: ' ',
    linkedInProfile: 'https://linkedin.com/in/anna',
  }
  expect(getSocialPages(stored).map(({ to }) => to)).toEqual([
    'https://www.facebook.com/anna.meyer',
    'https://twitter.com/anna',
    'https://linkedin.com/in/anna',
  ])
})
