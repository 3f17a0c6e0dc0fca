import type { UserType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, it } from 'vitest'
import { ChildFeatureSet, canEditDisplayName, canSharePhotos } from './childFeatures'

const { SharePhotos, DisplayName } = ChildFeatureSet
const person = (type: UserType, ...featureSets: string[]) => ({ type, featureSets })

it.each([
  ['a visitor', undefined, true, true],
  ['a guardian', person('guardian'), true, true],
  ['a guest with permissions', person('ephemeral', SharePhotos, DisplayName), false, false],
  ['a child without permissions', { type: 'child' as const }, false, false],
  ['a child with permission to share photos', person('child', SharePhotos), true, false],
  ['a child with both permissions', person('child', SharePhotos, DisplayName), true, true],
])('whether photos and the display name are allowed for %s', (_, user, photos, name) =>
  expect([canSharePhotos(user), canEditDisplayName(user)]).toEqual([photos, name]),
)
