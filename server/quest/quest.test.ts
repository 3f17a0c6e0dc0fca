import type { SurveyPhase } from 'qv-core/graphql/generated/schemaTypes'
import {
  addOrUpdateCourseSurveyAnswers,
  addOrUpdateQuestSurveyAnswers,
  addQuestSurveyAnswers,
  completeCourse,
  completeCourseLevel,
  completeCourseStep,
  completeQuest,
  completeQuestCurrentNode,
  issueSkyforgeCredential,
  startOrResumeCourse,
  startOrResumeQuest,
} from 'qv-core/graphql/quest/generated/mutations'
import {
  getVerifiableCredentialsForSubjectDid,
  QuestById,
  QuestForLoggedInUserByRainbowRoadUrl,
  UserCourse,
} from 'qv-core/graphql/quest/generated/queries'
import { SetWorkflowState } from 'qv-core/graphql/workflow/generated/mutations'
import { GetWorkflowState } from 'qv-core/graphql/workflow/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { openDatabase } from '../store/database'
import { type CardRecord, cards, groups, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'

const addCard = (_id: string, type: string, more: Partial<CardRecord> = {}) =>
  cards.insert({ _id, url: `${_id}-url`, type, title: _id, parent: null, shelf: null, author: 'anna', ...more })

beforeEach(() => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben'])
    users.insert({ _id: name, type: 'normal', profile: { full_name: name }, created: 0, isUserSuperAdmin: name === 'anna' })
  addCard('stories', 'chapter')
  setStops('one', 'two', 'three')
  const steps = (level: string) => ['Read', 'Build'].map((text) => ({ _id: `${text} ${level}`, text }))
  addCard('kite', 'course', {
    courseItems: {
      levels: [
        { _id: 'first', resource: 'Wood', steps: steps('one') },
        { _id: 'second', resource: 'Hearts', steps: steps('two') },
      ],
    },
  })
  addCard('a kite', 'creation', { creationItems: { courseUrl: 'kite-url', levels: [{ title: 'Frame' }, { title: 'Tail' }] } })
})

const stop = (url: string, preOrPost: SurveyPhase = 'pre') => ({ alias: { type: 'story', url }, preOrPost })

/** Sets the stops of the path, in the order in which people reach them. */
function setStops(...stops: (string | ReturnType<typeof stop>)[]) {
  const nodes = stops.map((each) => (typeof each === 'string' ? stop(each) : each)).toReversed()
  for (const { alias } of nodes) if (!cards.get(alias.url)) addCard(alias.url, 'story', { parent: 'stories' })
  if (cards.get('road')) cards.update('road', { nodes })
  else addCard('road', 'rainbow_road', { nodes, media: { thumb: '/images/road.png' } })
}

const start = async (who = 'ben') => (await ask(who, startOrResumeQuest, { url: 'road-url' })).startOrResumeQuest!
const reach = async (questId: string, node: number) =>
  (await ask('ben', completeQuestCurrentNode, { questId, node })).completeQuestCurrentNode!.currentNode

test('a quest is started once, its stops are completed in order, and it ends after the last one', async () => {
  const current = async (who?: string) =>
    (await ask(who, QuestForLoggedInUserByRainbowRoadUrl, { url: 'road-url' })).getQuestForLoggedInUserByRainbowRoadUrl
  expect([await current(), await current('ben')]).toEqual([null, null])
  const [{ _id: questId }, again] = await Promise.all([start(), start()])
  expect(again._id).toBe(questId)
  expect(await current('ben')).toMatchObject({ currentNode: 0, isComplete: false, rainbowRoad: { title: 'road' } })

  await expect(ask('ben', completeQuest, { questId })).rejects.toThrow('not finished yet')
  // Stops can't be skipped, and completed ones stay completed.
  expect([await reach(questId, 9), await reach(questId, 2), await reach(questId, 1)]).toEqual([1, 2, 2])
  // The client may report the end of the quest before or after it reports the last stop.
  const complete = async () => (await ask('ben', completeQuest, { questId })).completeQuest
  expect(await complete()).toMatchObject({ currentNode: 3, isComplete: true })
  expect(await reach(questId, 9)).toBe(3)
  expect(await complete()).toMatchObject({ currentNode: 3, isComplete: true })

  expect((await ask('anna', QuestById, { _id: questId })).getQuestById).toBeNull()
  await expect(ask('anna', completeQuest, { questId })).rejects.toThrow('not on this quest')
})

const finish = async (questId: string, url: string) =>
  (await ask('ben', completeQuestCurrentNode, { questId, url })).completeQuestCurrentNode!.currentNode

test('when a path is edited, completed stops stay completed, new ones have to be done, and removed ones are skipped', async () => {
  const { _id: questId } = await start()
  const current = async () => (await ask('ben', QuestById, { _id: questId })).getQuestById!.currentNode
  await reach(questId, 1)
  // While the user is at the second stop, the third moves before it, and a new one is added at the start.
  setStops('zero', 'one', 'three', 'two')
  expect(await finish(questId, 'two')).toBe(0)
  expect((await stateOf(questId)).doneNodes).toEqual([1, 3])
  expect([await finish(questId, 'zero'), await finish(questId, 'gone')]).toEqual([2, 2])
  setStops('three')
  expect(await current()).toBe(0)
  setStops()
  expect(await stateOf(questId)).toMatchObject({ currentNode: 0, isComplete: false })
  setStops('two', 'three', 'one', 'four')
  expect(await current()).toBe(1)
  // The path leads to the same stop again at its end.
  setStops('one', 'two', 'three', 'one')
  cards.remove('three')
  expect(await current()).toBe(3)
  await finish(questId, 'one')
  expect((await stateOf(questId)).isComplete).toBe(true)
})

/** Sets up a quest that includes building all creations in a channel. */
function setStopsAndCreations(...stops: Parameters<typeof setStops>) {
  setStops(...stops)
  addCard('channel', 'chapter')
  cards.update('a kite', { parent: 'channel' })
  cards.update('road', { rainbowRoadSettings: { questSettings: { creationsChannelUrl: 'channel-url' } } })
}

const courseOn = (questId: string) => ({ courseId: 'kite', questId, creationId: 'a kite' })

async function build(questId: string) {
  const { _id: userCourseId } = (await ask('ben', startOrResumeCourse, courseOn(questId))).startOrResumeCourse!
  for (const level of [1, 2]) await ask('ben', completeCourseLevel, { userCourseId, level })
}

const stateOf = async (_id: string) => (await ask('ben', QuestById, { _id })).getQuestById!

test('in a quest, the stops that follow the creations open once all creations are built', async () => {
  setStopsAndCreations('one', 'two', stop('three', 'post'))
  const { _id: questId } = await start()
  await reach(questId, 1)
  expect([await reach(questId, 2), await reach(questId, 3)]).toEqual([2, 2])
  await expect(ask('ben', completeQuest, { questId })).rejects.toThrow('not finished yet')
  addCard('a boat', 'creation', { parent: 'channel', creationItems: { courseUrl: 'gone', levels: [] } })
  await build(questId)
  expect(await reach(questId, 3)).toBe(3)
})

test('a quest with creations ends when these are built and all stops are done, in any order', async () => {
  setStopsAndCreations('one', 'two')
  const { _id: questId } = await start()
  await reach(questId, 1)
  await reach(questId, 2)
  expect(await stateOf(questId)).toMatchObject({ currentNode: 2, isComplete: false })
  await build(questId)
  expect(await stateOf(questId)).toMatchObject({ currentNode: 2, isComplete: true })

  const { _id: other } = await start('anna')
  const { _id: userCourseId } = (await ask('anna', startOrResumeCourse, courseOn(other))).startOrResumeCourse!
  for (const level of [1, 2]) await ask('anna', completeCourseLevel, { userCourseId, level })
  await ask('anna', completeCourse, { userCourseId })
  expect((await ask('anna', QuestById, { _id: other })).getQuestById).toMatchObject({ currentNode: 0, isComplete: false })
})

test("cards that the user can't view don't block their quest", async () => {
  const closed = { library_settings: { protectionLevel: 'private' as const } }
  addCard('closed place', 'chapter', closed)
  const within = { parent: 'closed place' }
  addCard('questions', 'survey', within)
  addCard('lesson', 'course', within)
  addCard('a boat', 'creation', { creationItems: { courseUrl: 'lesson-url', levels: [{ title: 'Hull' }] } })
  setStopsAndCreations('one', 'questions-url', 'closed place-url', 'a boat-url', 'two')
  cards.update('a boat', { parent: 'channel' })
  const { _id: questId } = await start()
  expect([await reach(questId, 1), await reach(questId, 5)]).toEqual([4, 5])
  await build(questId)
  expect(await stateOf(questId)).toMatchObject({ isComplete: true, creationsState: [{ isComplete: true }] })
  // Creations can also become private later.
  cards.update('a kite', within)
  expect((await stateOf(questId)).creationsState).toEqual([])
})

test("a creation whose course is replaced is listed once, and starts again if it wasn't finished", async () => {
  setStopsAndCreations('one')
  const { _id: questId } = await start()
  const { _id: userCourseId } = (await ask('ben', startOrResumeCourse, courseOn(questId))).startOrResumeCourse!
  await ask('ben', completeCourseLevel, { userCourseId, level: 1 })
  addCard('glider', 'course', { courseItems: { levels: [{ _id: 'only', steps: [] }] } })
  cards.update('a kite', { creationItems: { courseUrl: 'glider-url', levels: [{ title: 'Wing' }] } })
  expect((await stateOf(questId)).creationsState).toMatchObject([{ level: 1, isComplete: false }])
  await ask('ben', startOrResumeCourse, { ...courseOn(questId), courseId: 'glider' })
  expect((await stateOf(questId)).creationsState).toMatchObject([{ level: 1, isComplete: false }])
})

test('a stop that leads to a creation is done when the creation is built', async () => {
  setStops('one', 'a kite-url')
  const { _id: questId } = await start()
  await reach(questId, 1)
  expect(await stateOf(questId)).toMatchObject({ currentNode: 1, isComplete: false })
  await build(questId)
  expect(await stateOf(questId)).toMatchObject({ currentNode: 2, isComplete: true })
})

test('the steps and levels of a course can only be completed once, and advance the creation', async () => {
  const { _id: questId } = await start()
  expect((await ask('ben', UserCourse, courseOn(questId))).getUserCourse).toBeNull()
  const { _id: userCourseId } = (await ask('ben', startOrResumeCourse, courseOn(questId))).startOrResumeCourse!
  expect((await ask('ben', startOrResumeCourse, courseOn(questId))).startOrResumeCourse!._id).toBe(userCourseId)
  expect((await ask('ben', startOrResumeCourse, { courseId: 'kite' })).startOrResumeCourse!._id).not.toBe(userCourseId)

  const step = async (level: number, each: number) =>
    (await ask('ben', completeCourseStep, { userCourseId, level, step: each })).completeCourseStep!.currentState
  const finish = async (level: number) => (await ask('ben', completeCourseLevel, { userCourseId, level })).completeCourseLevel!.currentState
  const progress = async () => {
    const quest = (await ask('ben', QuestById, { _id: questId })).getQuestById!
    const [creation] = quest.creationsState!
    return [creation!.level, creation!.isComplete, quest.accruedResources!.wood, quest.accruedResources!.hearts]
  }
  expect(await progress()).toEqual([1, false, 0, 0])
  expect(await step(0, 1)).toEqual({ level: 1, step: 2 })
  expect(await step(0, 0)).toEqual({ level: 1, step: 2 })
  expect(await step(1, 0)).toEqual({ level: 1, step: 2 })
  await expect(finish(2)).rejects.toThrow('before this one')
  expect([await finish(1), await finish(1)]).toEqual([
    { level: 2, step: 0 },
    { level: 2, step: 0 },
  ])
  expect(await progress()).toEqual([2, false, 3, 0])
  await expect(ask('ben', completeCourse, { userCourseId })).rejects.toThrow('not finished yet')
  await finish(2)
  expect(await progress()).toEqual([3, true, 3, 3])
  expect((await ask('ben', completeCourse, { userCourseId })).completeCourse!.isCompleted).toBe(true)
  await expect(ask('anna', completeCourse, { userCourseId })).rejects.toThrow('start the course first')
})

/** Replaces the levels of the course. The steps of each level are listed after its name. */
function setLevels(levels: Record<string, string[]>) {
  const toStep = (_id: string) => ({ _id, text: _id })
  cards.update('kite', {
    courseItems: { levels: Object.entries(levels).map(([_id, steps]) => ({ _id, resource: 'Wood', steps: steps.map(toStep) })) },
  })
}

test('when a course is edited, completed parts stay completed, new ones have to be done, and removed ones are skipped', async () => {
  setStopsAndCreations('one')
  const { _id: questId } = await start()
  await reach(questId, 1)
  const { _id: userCourseId } = (await ask('ben', startOrResumeCourse, courseOn(questId))).startOrResumeCourse!
  const finishStep = async (stepId: string) =>
    (await ask('ben', completeCourseStep, { userCourseId, step: 0, stepId })).completeCourseStep!.currentState
  const finishLevel = async (levelId: string) =>
    (await ask('ben', completeCourseLevel, { userCourseId, level: 1, levelId })).completeCourseLevel!.currentState
  const creation = async () => (await stateOf(questId)).creationsState![0]

  setLevels({ first: ['cut', 'tie', 'glue'], second: ['sew', 'paint'], third: [] })
  await finishStep('cut')
  setLevels({ first: ['tie', 'glue'], second: ['sew', 'paint'], third: [] })
  expect([await finishStep('glue'), await finishStep('tie')]).toEqual([
    { level: 1, step: 0 },
    { level: 1, step: 2 },
  ])
  await expect(finishStep('cut')).rejects.toThrow('no longer part')
  await finishLevel('first')
  await finishStep('sew')
  setLevels({ second: ['sew', 'paint'], third: [] })
  expect(await finishStep('paint')).toEqual({ level: 1, step: 2 })
  expect(await creation()).toMatchObject({ level: 2, isComplete: false })
  await expect(finishLevel('first')).rejects.toThrow('no longer part')
  // Everything that is left is completed.
  setLevels({ first: [] })
  expect(await creation()).toMatchObject({ level: 3, isComplete: true })
  expect((await stateOf(questId)).isComplete).toBe(true)
  // A creation whose course is empty doesn't have to be built.
  setLevels({})
  addCard('a boat', 'creation', { parent: 'channel', creationItems: { courseUrl: 'kite-url', levels: [{ title: 'Hull' }] } })
  expect((await stateOf(questId)).isComplete).toBe(true)
})

test('survey answers are stored as they were given, one for each question that exists', async () => {
  const questions = [{ _id: 'q', prompt: 'Why?' }]
  addCard('survey', 'survey', { surveyQuestions: questions })
  setStops('survey-url')
  cards.update('kite', { courseItems: { levels: [{ _id: 'first', preSurvey: questions, postSurvey: questions }] } })
  const { _id: questId } = await start()
  const answers = (answer: unknown) => ({
    input: { questId, questionAndAnswers: ['q', 'gone'].map((questionId) => ({ questionId, answer })) },
  })
  await ask('ben', addOrUpdateQuestSurveyAnswers, answers(0))
  await ask('ben', addOrUpdateQuestSurveyAnswers, answers({ type: 'text', value: 'Hi' }))
  await ask('ben', addQuestSurveyAnswers, answers('too late'))
  const quest = (await ask('ben', QuestById, { _id: questId })).getQuestById!
  expect(quest.surveyAnswers).toMatchObject([{ questionId: 'q', questId, answer: { type: 'text', value: 'Hi' } }])
  cards.update('road', { nodes: [] })
  await expect(ask('ben', addOrUpdateQuestSurveyAnswers, answers('too late'))).rejects.toThrow('no longer part of the quest')

  const { _id: userCourseId } = (await ask('ben', startOrResumeCourse, { courseId: 'kite' })).startOrResumeCourse!
  for (const position of ['pre', 'post'] as const)
    await ask('ben', addOrUpdateCourseSurveyAnswers, {
      input: { userCourseId, position, questionAndAnswers: [{ questionId: 'q', answer: position }] },
    })
  expect((await ask('ben', UserCourse, { courseId: 'kite' })).getUserCourse).toMatchObject({
    preSurveyAnswers: [{ answer: 'pre' }],
    postSurveyAnswers: [{ answer: 'post' }],
  })
  await expect(
    ask('ben', addOrUpdateCourseSurveyAnswers, { input: { userCourseId: '', position: 'pre', questionAndAnswers: [] } }),
  ).rejects.toThrow('start the course first')
})

test('completing an official quest earns one credential, which only its owner can see', async () => {
  const subjectDid = 'did:key:z6Mk'
  const issue = async () => (await ask('ben', issueSkyforgeCredential, { subjectDid, storageType: 'CERAMIC' })).issueSkyforgeCredential!
  await expect(issue()).rejects.toThrow('complete a quest first')
  const { _id: questId } = await start()
  for (const node of [1, 2, 3]) await reach(questId, node)
  await ask('ben', completeQuest, { questId })
  cards.update('road', { author: 'ben' })
  await expect(issue()).rejects.toThrow('complete a quest first')
  cards.update('road', { author: 'anna' })
  expect((await issue()).storageId).toBe((await issue()).storageId)
  const seenBy = async (who: string) =>
    (await ask(who, getVerifiableCredentialsForSubjectDid, { subjectDid, storageTypes: ['CERAMIC', 'MONGODB'] }))
      .getVerifiableCredentialsForSubjectDid
  expect(await seenBy('ben')).toMatchObject([
    { credentialSubject: { id: subjectDid, 'schema:hasCredential': { image: '/images/road.png' } } },
  ])
  expect(await seenBy('anna')).toEqual([])
})

test("only admins can read and change a group's checklist", async () => {
  groups.insert({ _id: 'g', username: 'g', profile: {}, settings: { protectionLevel: 'public' }, shelf: null, created: 0, active: 0 })
  memberships.insert({ _id: pairId('g', 'anna'), group: 'g', user: 'anna', standing: 'admin', since: 0 })
  const checklist = { subjectId: 'g', subjectType: 'GROUP', workflowId: 'grow-group' } as const
  const read = async (who: string) => (await ask(who, GetWorkflowState, checklist)).getWorkflowState
  const write = (who: string, state: unknown) => ask(who, SetWorkflowState, { input: { ...checklist, state } })
  expect(await read('anna')).toBeNull()
  await write('anna', [{ id: 1 }])
  await write('anna', [{ id: 1, complete: true }])
  expect(await read('anna')).toMatchObject({ workflowId: 'grow-group', subject: { _id: 'g' }, state: [{ id: 1, complete: true }] })
  expect(await read('ben')).toBeNull()
  await expect(write('ben', [])).rejects.toThrow('Only administrators')
})
