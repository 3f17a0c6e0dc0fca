import { expect, it } from 'vitest'
import { formatCommentAge } from './formatCommentAge'

const SECOND = 1000
const DAY = 86_400 * SECOND

it.each([
  [29 * SECOND, 'now'],
  [30 * SECOND, '1m ago'],
  [3 * 3600 * SECOND, '3h ago'],
  [2 * DAY, '2d ago'],
  [15 * DAY, '2w ago'],
  [45 * DAY, '1 month ago'],
  [400 * DAY, '1y ago'],
])('formatCommentAge: %i ms ago is "%s"', (elapsed, label) => expect(formatCommentAge(new Date(Date.now() - elapsed), 'now')).toBe(label))
