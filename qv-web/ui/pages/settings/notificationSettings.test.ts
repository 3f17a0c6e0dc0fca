import type { NotificationChannel, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import type { UserNotificationSettingsFragment } from 'qv-core/graphql/notification/generated/fragments'
import { expect, test } from 'vitest'
import { snoozeExpiry } from '../../components/notification/silence'
import { settingsFor, summarizeNotificationChannels } from './notificationSettings'

const CATEGORIES: NotificationType[] = ['requestConnection', 'disconnect']

const setting = (type: string, ...channels: Partial<NotificationChannel>[]) => ({ type, channels })
const summarize = (...settings: object[]) =>
  summarizeNotificationChannels(settings as UserNotificationSettingsFragment['notificationSettings'], CATEGORIES)

const ben = { _id: 'ben', level: 'OFF', collection: 'USER' } as const

test.each([
  ['nothing stored', [], { push: false, pubsub: false, streams: [] }],
  ['another category', [setting('newMessage', { type: 'PUSH', level: 'ON' })], { push: false, pubsub: false, streams: [] }],
  [
    'one category on',
    [setting('requestConnection', { type: 'PUSH', level: 'OFF' }), setting('disconnect', { type: 'PUSH', level: 'ON' })],
    { push: true, pubsub: false, streams: [] },
  ],
  [
    'a record in both channels of two categories',
    [
      setting('requestConnection', { type: 'PUSH', streams: [ben] }, { type: 'PUBSUB', level: 'ON', streams: [ben] }),
      setting('disconnect', { type: 'PUSH', streams: [ben] }),
    ],
    {
      push: false,
      pubsub: true,
      streams: [
        { ...ben, category: 'requestConnection' },
        { ...ben, category: 'disconnect' },
      ],
    },
  ],
])('sums up %s', (_, settings, summary) => {
  expect(summarize(...settings)).toEqual(summary)
})

test('a snooze ends a day later to the second', () => {
  expect(snoozeExpiry(1, 1_700_000_000_999)).toBe('1700086400')
})

test('all channels are switched for every category', () => {
  expect(settingsFor.allChannels(CATEGORIES, false).map(({ channel, category, level }) => `${channel} ${category} ${level}`)).toEqual([
    'PUBSUB requestConnection OFF',
    'PUBSUB disconnect OFF',
    'PUSH requestConnection OFF',
    'PUSH disconnect OFF',
  ])
})

test.each([
  ['one of its channels', 'ON', [undefined, undefined]],
  ['none', 'OFF', ['ON', 'ON']],
] as const)('who hears of a kind on %s hears of an unsnoozed record in the same way', (_, level, levels) => {
  const settings = [setting('newMessage', { type: 'PUSH', level: 'OFF' }, { type: 'PUBSUB', level })]
  const thread = { _id: 't', level: 'OFF', collection: 'MESSAGE_THREAD', category: 'newMessage' } as const
  const sent = settingsFor.unsnooze(thread, settings as UserNotificationSettingsFragment['notificationSettings'])
  expect(sent.map(({ set, level }) => (set ? level : undefined))).toEqual(levels)
})
