import { expect, it } from 'vitest'
import { getNotificationDestination, getNotificationPicture } from './describeNotification'

const notification = (action: string, link: string | null, collection = '', id = '1') =>
  ({
    messageDetails: { cta: { link } },
    eventDetails: {
      action,
      actor: { _id: 'anna', profile: { full_name: 'Anna', picture: 'anna.png' } },
      target: { collection, id, picture: 'target.png' },
    },
  }) as never

it.each([
  ['voteAdded', '/c/soil', 'CONTENT_CARD', { to: '/c/soil', replace: false }],
  ['groupInviteRequest', 'custom:groupInviteRequest:{"groupId":"1"}', 'GROUP', { to: '/g/1' }],
  ['cardAccessRequest', 'custom:cardAccessRequest:{"cardUrl":"soil"}', 'CONTENT_CARD', { to: '/c/1' }],
  ['CREATE', '/c/soil?tab=2', 'COMMENT', { to: { search: '?showComments=soil' } }],
  [
    'CREATE',
    'custom:appendQueryParam:{"params":{"showComments":"soil"}}',
    'COMMENT',
    { to: { search: '?showComments=soil' }, replace: true },
  ],
  ['adminAnnouncement', null, '', { to: '#' }],
  ['adminAnnouncement', 'javascript:alert(1)', '', { to: '#' }],
])('a notification of type %s with the link %s about a %s opens %j', (action, link, collection, destination) =>
  expect(getNotificationDestination(notification(action, link, collection))).toMatchObject(destination),
)

it.each([
  ['requestConnection', 'ben', 'anna.png'],
  ['acceptConnection', 'ben', 'anna.png'],
  ['acceptConnection', 'anna', 'target.png'],
  ['groupAdminPromoted', 'ben', 'target.png'],
])('a notification of type %s shows %s the picture %s', (action, viewer, picture) =>
  expect(getNotificationPicture(notification(action, null), viewer)).toMatchObject({ picture }),
)
