import type { SocialAction } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { getConnectionResponses } from './connectionResponses'

it.each<[SocialAction[], object]>([
  [['disconnect', 'message'], { isConnected: true }],
  [['requestConnection'], { action: 'requestConnection', canReject: false }],
  [['cancelRequestConnection'], { action: 'cancelRequestConnection', canReject: false }],
  [['rejectConnection', 'acceptConnection'], { action: 'acceptConnection', canReject: true }],
  [['acceptConnection'], { action: 'acceptConnection', canReject: false }],
  [[], { action: undefined, canReject: false }],
])('if %j is allowed, a notification about a connection has the buttons %j', (allowed, responses) =>
  expect(getConnectionResponses(allowed)).toEqual(responses),
)
