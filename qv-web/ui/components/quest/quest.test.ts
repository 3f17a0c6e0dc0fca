import { expect, test } from 'vitest'
import { formatAgeRange, formatDuration, getActiveLevel, isCourseTab, isLevelCompleted, paginateSteps } from './courseLevels'
import { buildQuestState, getCreationImage, isNodeDone, type Quest, sumAccruedResources } from './questState'
import type { RoadNode } from './road/roadNodes'

const node = (url: string) =>
  ({ preOrPost: url.startsWith('post') ? 'post' : undefined, alias: { __typename: 'AliasItem', type: 'story', url } }) as RoadNode

const creation = (_id: string, more: object = {}) => ({
  __typename: 'ContentCard',
  _id,
  url: _id,
  title: _id,
  type: 'creation',
  media: { icon: 'icon', thumb: 'thumb' },
  creationItems: { course: { courseItems: { levels: [{}] } }, levels: [{ image: 'one' }, { image: 'two' }, { image: 'three' }] },
  ...more,
})

interface Scenario {
  /** In order, starting at the beginning of the road. */
  stops: string[]
  currentNode?: number
  doneNodes?: number[]
  creations?: object[]
  started?: object[]
}

const questAt = ({ stops, currentNode, doneNodes, creations, started }: Scenario) =>
  ({
    _id: 'q',
    currentNode,
    doneNodes,
    rainbowRoad: {
      nodes: stops.map(node).toReversed(),
      rainbowRoadSettings: { questSettings: { creationsChannel: creations && { children: creations } } },
    },
    creationsState: started,
  }) as unknown as Quest

const visibleStops = (scenario: Scenario) => {
  const state = buildQuestState(questAt(scenario))
  return state && [state.nodes.map(({ alias }) => alias?.url).join(' '), state.nextStep]
}

const ROAD = ['a', 'b', 'c', 'post1', 'post2']

test.each<[string, Scenario, string, unknown]>([
  ['a new quest starts at the first stop', { stops: ROAD }, 'a', { url: 'a' }],
  ['completed stops stay visible', { stops: ROAD, currentNode: 2 }, 'c b a', { url: 'c' }],
  [
    'completed stops stay visible when a new stop is added before them',
    { stops: ROAD, currentNode: 0, doneNodes: [1] },
    'c b a',
    { url: 'a' },
  ],
  ['the last part opens directly if there is nothing to build', { stops: ROAD, currentNode: 3 }, 'post1 c b a', { url: 'post1' }],
  [
    'a creation has to be built before the last part opens',
    { stops: ROAD, currentNode: 3, creations: [creation('kite', { media: null })] },
    'c b a',
    'build',
  ],
  [
    'the creation that was started last is on top',
    {
      stops: ROAD,
      currentNode: 3,
      creations: [creation('kite'), creation('boat')],
      started: [
        { creation: creation('kite'), level: 2 },
        { creation: creation('boat'), level: 4, isComplete: true },
      ],
    },
    'boat kite c b a',
    { url: 'kite' },
  ],
  [
    "a creation without a course doesn't block the quest",
    { stops: ROAD, currentNode: 3, creations: [creation('kite', { creationItems: { levels: [], course: null } })] },
    'post1 c b a',
    { url: 'post1' },
  ],
  ['a creation can follow the last stop', { stops: ['a'], currentNode: 1, creations: [creation('kite')] }, 'a', 'build'],
])('the visible stops and the next step: %s', (_, scenario, nodes, next) => expect(visibleStops(scenario)).toEqual([nodes, next]))

test('a stop is hidden if the viewer can’t open its post, but not if the post has no title and author', () => {
  const quest = questAt({ stops: ['open', 'closed'], currentNode: 1 })
  const item = (canUserView: boolean) => ({ title: null, author: null, currentViewPermissions: { canUserView } })
  const nodes = quest.rainbowRoad!.nodes!.map(({ alias }) => ({ alias: { ...alias, item: item(alias!.url === 'open') } }))
  const state = buildQuestState({ ...quest, rainbowRoad: { ...quest.rainbowRoad, nodes } } as Quest)
  expect(state && state.nodes.map(({ alias }) => alias?.url)).toEqual(['open'])
})

test('a stop that occurs twice on a road is done only when it was completed at both positions', () => {
  const isDone = (doneNodes: number[]) => isNodeDone('a', questAt({ stops: ['a', 'b', 'a'], doneNodes }))
  expect([isDone([]), isDone([0, 1]), isDone([0, 2])]).toEqual([false, false, true])
})

test('the resources collected in a quest have a fixed order, and missing ones count as 0', () =>
  expect(Object.entries(sumAccruedResources({ wood: 3, books: null, hearts: 2 } as Quest['accruedResources']))).toEqual([
    ['Books', 0],
    ['Crayons', 0],
    ['Flowers', 0],
    ['Hearts', 2],
    ['Wood', 3],
  ]))

test.each([
  [{ level: 1 }, undefined, 'icon'],
  [{ level: 3 }, undefined, 'two'],
  [{ level: 4, isComplete: true }, undefined, 'three'],
  [{ level: 1 }, '3', 'two'],
  [undefined, undefined, 'icon'],
])('with the progress %o, seen at level %s, a creation shows the picture "%s"', (state, level, picture) =>
  expect(getCreationImage(creation('kite'), state as { level: number; isComplete: boolean }, level)).toBe(picture),
)

test('the page number in the URL determines the active level of a course', () => {
  const levels = ['one', 'two']
  expect(['0', undefined, '2', '3', 'x'].map((page) => getActiveLevel(page, levels).activeLevel)).toEqual([
    false,
    'one',
    'two',
    false,
    false,
  ])
})

test('the age range and the duration of a course can be open at one end', () => {
  expect([formatAgeRange([8, null]), formatAgeRange([null, 3])]).toEqual(['8+', '0-3'])
  expect([formatDuration([0, 15]), formatDuration([30, 45]), formatDuration([60, null])]).toEqual(['Under 15', '30-45', '60+'])
})

test('isCourseTab rejects unknown and repeated values', () =>
  expect([isCourseTab('level'), isCourseTab('x'), isCourseTab(['level'])]).toEqual([true, false, false]))

test('only the levels of a course below the current one count as completed', () => {
  expect([isLevelCompleted(0, undefined), isLevelCompleted(1, { level: 3 }), isLevelCompleted(2, { level: 3 })]).toEqual([
    false,
    true,
    false,
  ])
})

const [A, B, F]: { text: string; pageBreak?: boolean; fullPage?: boolean }[] = [
  { text: 'A' },
  { text: 'B', pageBreak: true },
  { text: 'F', fullPage: true },
]
test.each([
  ['no steps', [], ['']],
  ['a page break after the second step', [A, B, A], ['AB', 'A']],
  ['a full-page step between others', [A, F, A], ['A', 'F', 'A']],
  ['a full-page step first', [F, A], ['F', 'A']],
  ['a page break before a full-page step', [B, F], ['B', 'F']],
])('the steps of a course level are split into pages: %s', (_, steps, pages) =>
  expect(paginateSteps(steps).map((page) => page.map(({ text }) => text).join(''))).toEqual(pages),
)
