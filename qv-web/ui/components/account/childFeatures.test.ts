import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { ChildFeatureSet, canEditDisplayName, canSharePhotos } from './childFeatures'

const { SharePhotos, DisplayName } = ChildFeatureSet
const person = (type: UserType, ...featureSets: string[]) => ({ type, featureSets })

it.each([
  [true, true, 'a visitor', undefined],
  [true, true, 'a guardian', person('guardian')],
  [false, false, 'a guest with permissions', person('ephemeral', SharePhotos, DisplayName)],
  [false, false, 'a child without permissions', { type: 'child' as const }],
  [true, false, 'a child with permission to share photos', person('child', SharePhotos)],
  [true, true, 'a child with both permissions', person('child', SharePhotos, DisplayName)],
])('canSharePhotos is %s and canEditDisplayName is %s for %s', (photos, name, _, user) =>
  expect([canSharePhotos(user), canEditDisplayName(user)]).toEqual([photos, name]),
)
