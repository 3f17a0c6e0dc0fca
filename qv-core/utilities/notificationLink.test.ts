import { expect, it } from 'vitest'
import { parseNotificationLink } from './notificationLink'

it.each([
  [null, null],
  [7, null],
  ['', null],
  ['/notifications', { link: '/notifications' }],
  [
    'custom:cardAccessRequest:{"_id":"u","cardUrl":"post","role":"editor"}',
    { type: 'custom', keyword: 'cardAccessRequest', data: { _id: 'u', cardUrl: 'post', role: 'editor' } },
  ],
  [
    'custom:open:{"link":"https://a.example/b:c","more":{"d":1}}',
    { type: 'custom', keyword: 'open', data: { link: 'https://a.example/b:c', more: { d: 1 } } },
  ],
  ['custom:open:', { link: 'custom:open:' }],
  ['custom:word', { link: 'custom:word' }],
  ['custom:one:two:', { type: 'custom', keyword: 'one', data: {} }],
  ['custom:one:{broken}', { type: 'custom', keyword: 'one', data: {} }],
])('the notification link %j is parsed as %j', (link, parsed) => expect(parseNotificationLink(link)).toEqual(parsed))
