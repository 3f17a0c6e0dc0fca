import { expect, test } from 'vitest'
import { getShownTasks, type TaskCard } from './pledge'
import { getRecruitTemplates, isRecruitComplete, toRecruit, toVerifier } from './recruit'

test('hidden tasks are there for editors only', () => {
  const card = {
    pledgeItems: {
      pledges: [{ _id: 'bag' }, { _id: 'tree' }],
      pledgeKeys: [
        { _id: 'tree', hidden: true, description: 'Water it.' },
        { _id: 'bag', hidden: false },
      ],
    },
  } as TaskCard
  const shown = (isEditor: boolean) =>
    getShownTasks(card, isEditor).map(({ pledge, isHidden, description }) => [pledge._id, isHidden, description])
  expect(shown(false)).toEqual([['bag', false, undefined]])
  expect(shown(true)).toEqual([
    ['bag', false, undefined],
    ['tree', true, 'Water it.'],
  ])
})

const ada = toRecruit({ name: 'Ada', country: 'GB', recruitType: 'NEW', email: ' Ada@Example.org ' })

test.each([
  [true, {}],
  [false, { name: '  ' }],
  [false, { country: '-none-' }],
  [false, { recruitType: '' as const }],
])('whether a recruit can be sent: %s %o', (complete, change) => expect(isRecruitComplete({ ...ada, ...change })).toBe(complete))

test('an address is sent as it is meant, and the words go by whether the recruit is new', () => {
  expect(toVerifier(ada).email).toBe('ada@example.org')
  const config = { pledge: { new_recruit_template: 'welcome', failed_recruit_template: 'sorry' } } as never
  expect(getRecruitTemplates({ newRecruit: true }, config).enrollEmailTemplateOverride).toBe('welcome')
  expect(getRecruitTemplates({ newRecruit: false }, config).enrollEmailTemplateOverride).toBe('sorry')
  expect(getRecruitTemplates({ newRecruit: false }, {} as never).enrollEmailTemplateOverride).toBeUndefined()
})
