import { expect, test } from 'vitest'
import { type CardWithTasks, getShownTasks } from './pledge'
import { getRecruitTemplates, isRecruitComplete, toRecruit, toVerifier } from './recruit'
import { areTasksComplete, chooseFrequency, NEW_TASK, type TaskItem, toPledgeKeys, toTaskItem } from './taskItems'

test('hidden tasks of a pledge are only shown to editors', () => {
  const card = {
    pledgeItems: {
      pledges: [{ _id: 'bag' }, { _id: 'tree' }],
      pledgeKeys: [
        { _id: 'tree', hidden: true, description: 'Water it.' },
        { _id: 'bag', hidden: false },
      ],
    },
  } as CardWithTasks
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
])('the form for a recruit is complete: %s, after the change %o', (complete, change) =>
  expect(isRecruitComplete({ ...ada, ...change })).toBe(complete),
)

test('a recruit’s email address is normalized, and new recruits get a different email than others', () => {
  expect(toVerifier(ada).email).toBe('ada@example.org')
  const config = { pledge: { new_recruit_template: 'welcome', failed_recruit_template: 'sorry' } } as never
  expect(getRecruitTemplates({ newRecruit: true }, config).enrollEmailTemplateOverride).toBe('welcome')
  expect(getRecruitTemplates({ newRecruit: false }, config).enrollEmailTemplateOverride).toBe('sorry')
  expect(getRecruitTemplates({ newRecruit: false }, {} as never).enrollEmailTemplateOverride).toBeUndefined()
})

const task: TaskItem = { ...NEW_TASK, label: 'Plant', description: 'One tree.', reportingType: 'DONE', refactoryPeriod: 'unlimited' }

test.each<[boolean, string, TaskItem[]]>([
  [true, 'one complete task', [task]],
  [false, 'no task', []],
  [false, 'a complete task and a new one', [task, NEW_TASK]],
  [false, 'a title of spaces', [{ ...task, label: ' ' }]],
  [true, 'the default custom frequency', [{ ...task, ...chooseFrequency(task, 'limited') }]],
  [false, 'a time unit of 0', [{ ...task, refactoryPeriod: 'limited', timeUnit: '0' }]],
])('the tasks of a pledge are complete: %s, with %s', (complete, _, tasks) => expect(areTasksComplete(tasks)).toBe(complete))

test('a stored task keeps its id, and its period is converted to hours and back', () => {
  const weekly: TaskItem = { ...task, refactoryPeriod: 'limited', timeUnit: '3', timePeriod: 168 }
  const [always, thrice] = toPledgeKeys([task, { ...weekly, _id: 'known' }], 'plant-1')
  expect(always).toMatchObject({ _id: expect.stringMatching(/^plant-1plant/), refactoryPeriod: 0, limitPerRefractoryPeriod: null })
  expect(thrice).toMatchObject({ _id: 'known', refactoryPeriod: 168, limitPerRefractoryPeriod: 3 })
  expect(toTaskItem(thrice)).toEqual({ ...weekly, _id: 'known', timeUnit: 3 })
  expect(toTaskItem(always).refactoryPeriod).toBe('unlimited')
})
