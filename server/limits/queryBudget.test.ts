import { expect, test } from 'vitest'
import { QueryBudget } from './queryBudget'

const entry = (key: number) => ({ prev: { prev: undefined, key: 'results', typename: 'Query' }, key, typename: undefined })
const title = (of: ReturnType<typeof entry>) => ({ prev: of, key: 'title', typename: 'ContentCard' })

test('an expensive list entry only uses up its own share of the query budget, so the other entries are still resolved', () => {
  const budget = new QueryBudget(2000, 1000)
  const entries = [entry(0), entry(1), entry(2)]
  budget.budgetFor(title(entries[0]!)).spend(0, 5000)
  expect(entries.map((each) => budget.budgetFor(title(each)).isSpent)).toEqual([true, false, false])
  expect(budget.isSpent).toBe(false)

  // Fields outside of lists draw on the whole budget.
  budget.budgetFor({ prev: undefined, key: 'title', typename: 'Query' }).spend(0, 5000)
  expect(budget.isSpent).toBe(true)
})
