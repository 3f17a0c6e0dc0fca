import { CardPostType } from 'qv-core/graphql/generated/schemaTypes'
import { expect, test } from 'vitest'
import texts from '../../../../texts/en/card.json'
import { CARD_TYPES } from './cardTypes'

test('every type of card is listed in CARD_TYPES and has a label', () => {
  const offered = Object.values<string>(CARD_TYPES)
  const missed = Object.values(CardPostType).filter((type) => !offered.includes(type) || !(`global.constants.cards.types.${type}` in texts))
  expect(missed, 'missing in cardTypes.ts or in texts/en/card.json').toEqual([])
})
