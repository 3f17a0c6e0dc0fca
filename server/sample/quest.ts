import type { CourseLevelInput, RainbowRoadNodeInput, SurveyQuestionInput } from 'qv-core/graphql/generated/schemaTypes'
import { DEFAULT_ENGAGEMENT } from '../card/card'
import { cards } from '../store/records'
import { groupNamed } from './groups'
import type { Name } from './people'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

const picture = (name: string) => `/images/scenes/${name}.jpg`
const drawing = (name: string) => `/images/scenes/${name}.svg`
const cover = (number: number) => `/images/defaults/cover_images/CoverPhoto-${number}.jpg`

// The `url` of the path with which the quest edition starts.
const QUEST = 'sky-forge'

const LEVELS: CourseLevelInput[] = [
  {
    title: 'Two sticks',
    media: picture('kite-1'),
    resource: 'Wood',
    steps: [
      { text: 'Find two light sticks, one as long as your arm, one as long as your leg.' },
      {
        text: 'Lay them across each other like a sword and its handle, and tie them with string.',
        useImage: true,
        image: picture('kite-1'),
      },
      { text: 'Shake it. If it wobbles, tie it again.' },
    ],
    preSurvey: [{ type: 'Slider', subtype: 'Emotional', prompt: 'How do you feel before you start?', skill: 'Emotional' }],
    postSurvey: [],
  },
  {
    title: 'A sail',
    media: picture('kite-2'),
    resource: 'Crayons',
    steps: [
      { text: 'Cut a diamond out of paper that is a little larger than your cross.' },
      { text: 'Paint it. It will be far away, so paint it loud.', useImage: true, image: picture('kite-2') },
    ],
    preSurvey: [],
    postSurvey: [{ type: 'ImageOrText', prompt: 'Show your sail, or tell us what is on it.', skill: 'Creative' }],
  },
  {
    title: 'The tail',
    media: picture('kite-3'),
    resource: 'Hearts',
    steps: [
      { text: 'Tie six bows into a string that is twice as long as the kite.' },
      { text: 'Go where the wind is, and hold on.', useImage: true, image: picture('kite-3'), fullPage: true },
    ],
    preSurvey: [],
    postSurvey: [{ type: 'Text', subtype: 'ShortAnswer', prompt: 'How high did it fly?', skill: 'Physical' }],
  },
]

const KNOTS: CourseLevelInput[] = [
  {
    title: 'The bowline',
    resource: 'Books',
    steps: [
      { text: 'Make a small loop: that is the hole of a rabbit.' },
      { text: 'The rabbit comes out, runs around the tree and goes home. Pull.' },
    ],
    preSurvey: [
      { type: 'MultipleChoice', prompt: 'Have you ever tied a boat?', answers: ['Yes', 'No', 'It swam away'], skill: 'Physical' },
    ],
    postSurvey: [{ type: 'Slider', subtype: 'Emotional', prompt: 'How does your knot look at you?', skill: 'Emotional' }],
  },
  {
    title: 'Two half hitches',
    resource: 'Wood',
    steps: [{ text: 'Once around the leg of the chair.' }, { text: 'Now two loops around the rope itself. Lean back, carefully.' }],
    preSurvey: [],
    postSurvey: [{ type: 'Text', subtype: 'ShortAnswer', prompt: 'What will you tie up first?', skill: 'Creative' }],
  },
]

const ONE_QUESTION_OF_EACH_TYPE: SurveyQuestionInput[] = [
  { type: 'Slider', subtype: 'Emotional', prompt: 'How do you feel when you come around the last corner?', skill: 'Emotional' },
  { type: 'Slider', subtype: 'Numeric', prompt: 'How often are you here in a week?', range: [0, 7] },
  {
    type: 'MultipleChoice',
    prompt: 'Where do you stop first?',
    answers: ['At the bakery', 'At the noticeboard', 'At the water'],
    skill: 'Social',
  },
  { type: 'Text', subtype: 'ShortAnswer', prompt: 'What is missing here?', skill: 'Cognitive' },
  { type: 'Text', subtype: 'ThreeBoxAnswer', prompt: 'Three people to whom you would give a key', skill: 'Social' },
  { type: 'Text', subtype: 'LongAnswer', prompt: 'Tell us about a good evening at the harbour.', skill: 'Creative' },
  { type: 'Image', prompt: 'Show us your favourite place.', skill: 'Creative' },
  { type: 'ImageOrText', prompt: 'And what should go?', skill: 'Cognitive' },
]

function createCards() {
  const add = (parentUrl: string, type: string, url: string, title: string, more: object) =>
    runAs('samuel', 'attachedCard', { input: { parentUrl, type, url, title, displayInNewsfeed: false, ...more } })
  add('things-that-fly', 'course', 'build-a-kite', 'Build a kite', {
    description: 'Three evenings, two sticks and one good wind.',
    mediaThumb: picture('kite-3'),
    courseItems: {
      materials: ['2 light sticks', 'String', 'Large paper', 'Paint'],
      ageGroup: [7, 12],
      duration: [60, 90],
      people: '1+',
      levels: LEVELS,
    },
  })
  add('things-that-fly', 'creation', 'a-kite', 'A kite', {
    description: 'It pulls a little, like a small dog.',
    mediaThumb: cover(8),
    mediaIcon: picture('kite-1'),
    creationItems: {
      courseUrl: 'build-a-kite',
      silhouetteImage: picture('kite-shape'),
      levels: [
        { title: 'A cross', description: 'It does not fly yet. You could fence with it.', image: picture('kite-1') },
        { title: 'A diamond', description: 'Now it wants to.', image: picture('kite-2') },
        { title: 'A kite', description: 'Hold on!', image: picture('kite-3') },
      ],
    },
  })
  add('noticeboard', 'course', 'two-knots', 'Two knots that hold', {
    body: 'Boats, swings and parcels hang on these two.',
    description: 'Ten minutes with a piece of rope, and you tie them for the rest of your life.',
    mediaThumb: cover(16),
    courseItems: {
      materials: ['A rope as long as you are', 'A chair to tie it to'],
      ageGroup: [6, null],
      duration: [0, 15],
      people: '1+',
      levels: KNOTS,
    },
  })
  add('noticeboard', 'survey', 'how-is-the-harbour', 'How is the harbour for you?', {
    mediaThumb: cover(12),
    surveyQuestions: ONE_QUESTION_OF_EACH_TYPE,
  })
  const story = (url: string, title: string, ...pictures: string[]) =>
    add('along-the-way', 'story', url, title, {
      mediaThumb: pictures[0],
      aliases: pictures.map((each) => ({ url: each, type: 'alias_image', thumb: '' })),
    })
  story('why-things-fly', 'Why things fly', cover(8), cover(16), picture('kite-3'))
  story('letting-go', 'Letting go', cover(1), cover(25))
  story('show-a-neighbour', 'Show it to a neighbour', picture('mill'), picture('kite-3'))
  add('along-the-way', 'survey', 'what-is-wind', 'What is wind?', {
    surveyQuestions: [
      {
        type: 'MultipleChoice',
        prompt: 'Where does wind come from?',
        answers: ['Trees that wave', 'Warm air that rises', 'The sea'],
        correctAnswer: 'Warm air that rises',
        skill: 'Cognitive',
      },
      { type: 'Slider', subtype: 'Numeric', prompt: 'How windy is it at your window?', range: [0, 12] },
      { type: 'ImageOrText', prompt: 'What flies past there?', skill: 'Creative' },
    ],
  })
  add('along-the-way', 'survey', 'what-stays', 'What stays with you?', {
    surveyQuestions: [{ type: 'Text', subtype: 'ThreeBoxAnswer', prompt: 'Three things that you can do now', skill: 'Creative' }],
  })
}

const node = (type: string, url: string, title: string, more?: RainbowRoadNodeInput): RainbowRoadNodeInput => ({
  alias: { type, url, title },
  title,
  showMetaInformation: true,
  ...more,
})

function createPostsOfOthers() {
  const post = (name: Name, title: string, body: string) =>
    runAs(name, 'attachedCard', { input: { parentUrl: 'seen-in-the-sky', type: 'text', title, body, displayInNewsfeed: false } })
  post('samuel', 'A shopping bag', 'It came from the market, looked into our kitchen and went on to the river.')
  post('jonas', 'Eleven geese and one who is late', 'He made more noise than the eleven.')
}

function createQuest() {
  const nodeStyle = { circleSize: 'medium', lineStyle: 'none', outline: false, winding: true } as const
  const rainbowRoadSettings = {
    header: { color: 'var(--color-qv-primary)', darkMode: true, image: drawing('sky-forge'), showTopInfo: true },
    body: { color: '#8fce86', darkMode: true, image: drawing('meadow') },
    nodes: { ...nodeStyle, icon: picture('kite-2') },
    font: 'tamberly' as const,
    questSettings: {
      creationsChannelUrl: 'things-that-fly',
      creationNodeSettings: { icon: null, backgroundImage: drawing('way-pond'), showMetaInformation: true },
    },
  }
  // Created by a super admin, because only official quests earn a credential.
  runAs('ruth', 'createRainbowRoad', {
    input: {
      url: QUEST,
      title: 'Sky Forge',
      description: 'Build something that flies.',
      subtype: 'QUESTABLE_RAINBOW_ROAD',
      mediaIcon: picture('kite-3'),
      rainbowRoadSettings,
    },
  })
  runAs('ruth', 'updateUserRoleForUrl', { url: QUEST, userId: idOf('samuel'), role: 'admin' })
  const before = { preOrPost: 'pre', backgroundImage: drawing('way-wood') } as const
  const after = { preOrPost: 'post', backgroundImage: drawing('way-pond') } as const
  // Nodes are stored in reverse order.
  const nodes = [
    node('story', 'show-a-neighbour', 'Show it to a neighbour', after),
    node('survey', 'what-stays', 'What stays with you?', after),
    node('story', 'letting-go', 'Letting go', after),
    node('chapter', 'seen-in-the-sky', 'Look up', before),
    node('survey', 'what-is-wind', 'What is wind?', before),
    node('story', 'why-things-fly', 'Why things fly', before),
  ]
  runAs('samuel', 'updateRainbowRoad', { input: { cardUrl: QUEST, nodes } })
}

function createLearningPath() {
  const url = 'a-first-week'
  runAs('ruth', 'createRainbowRoad', {
    input: {
      url,
      title: 'A first week in the harbour',
      description: 'Five stops, no hurry.',
      mediaIcon: cover(16),
      engagementTypes: DEFAULT_ENGAGEMENT,
      rainbowRoadSettings: {
        header: { color: 'var(--color-qv-secondary)', darkMode: true, image: cover(16), showTopInfo: true },
        body: { color: 'var(--color-grayscale-body)', darkMode: false, image: null },
        nodes: { circleSize: 'large', lineStyle: 'solid', lineColor: 'var(--color-qv-primary)', outline: true, winding: false, icon: null },
      },
    },
  })
  const nodes = [
    node('chapter', 'first-steps', 'Read this with a coffee'),
    node('alias_user', idOf('ruth'), 'Ask Ruth for the green key'),
    node('alias_group', groupNamed('harbour-commons')._id, 'Say hello'),
    node('text', 'the-ferry-runs-until-ten-this-week', 'Take the ferry'),
    node('alias_group', groupNamed('bird-walks')._id, 'Get up early, once'),
  ]
  runAs('ruth', 'updateRainbowRoad', { input: { cardUrl: url, nodes } })
}

const cardId = (url: string) => cards.first({ url })!._id

/** Alma has completed all stops before the creations, and started to build her kite. */
function startAlmasQuest() {
  const questId = runAs('alma', 'startOrResumeQuest', { rainbowRoadUrl: QUEST })._id
  for (const node of [1, 2, 3]) runAs('alma', 'completeQuestCurrentNode', { questId, node })
  const course = { courseId: cardId('build-a-kite'), questId, creationId: cardId('a-kite') }
  const userCourseId = runAs('alma', 'startOrResumeCourse', course)._id
  for (const step of [0, 1, 2]) runAs('alma', 'completeCourseStep', { userCourseId, level: 0, step })
  runAs('alma', 'completeCourseLevel', { userCourseId, level: 1 })
}

export const quest: TimedAction[] = [
  { ago: 30 * DAY, run: createCards },
  { ago: 29 * DAY, run: createQuest },
  { ago: 2 * DAY, run: createPostsOfOthers },
  { ago: 5 * DAY, run: createLearningPath },
  { ago: 3 * DAY, run: startAlmasQuest },
]
