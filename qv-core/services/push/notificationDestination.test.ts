import { getQueryParam } from 'qv-core/config/urls'
import { expect, it } from 'vitest'
import { notificationDestination } from './notificationDestination'

it.each([
  ['/g/1?tab=2', '/g/1?tab=2'],
  [undefined, '/notifications'],
  ['custom:groupAccessRequest:{"groupId":"1"}', '/notifications'],
  ['custom:appendQueryParam:{}', { search: '?' }],
  ['//elsewhere.example', '/notifications'],
  ['https://elsewhere.example/g/1', '/notifications'],
  ['javascript:alert(1)', '/notifications'],
])('a notification with the link %s opens %j', (link, destination) => expect(notificationDestination(link)).toEqual(destination))

it('the link of a notification keeps the special characters in its parameters', () => {
  const params = { showComments: 'soil & water=100% #1', tab: 'ä' }
  const { search } = notificationDestination(`custom:appendQueryParam:${JSON.stringify({ params })}`) as { search: string }
  expect([getQueryParam('showComments', search), getQueryParam('tab', search)]).toEqual([params.showComments, params.tab])
})
