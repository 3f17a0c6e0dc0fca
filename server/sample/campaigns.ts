import type { PostingSettingsInput } from 'qv-core/graphql/generated/schemaTypes'
import { DEFAULT_ENGAGEMENT } from '../card/card'
import { type CardRecord, cards } from '../store/records'
import { groupNamed } from './groups'
import type { Name } from './people'
import { DAY, runAs, type TimedAction } from './timeline'

// Campaigns: a pledge, a posting for a volunteer, and a survey.

const cardAt = (url: string): CardRecord => cards.first({ url })!
const urlOf = ({ _id }: { _id: string }) => cards.get(_id)!.url

const riverChannel = (subtype: string) => ({ groupId: groupNamed('river-commons')._id, subtype })

const HOURS_OF_WEEK = 168

/** Creates the same cards as the pledge form: the tasks, the pledge, and the post that shows it. */
function createPledge() {
  const common = {
    title: 'Half an hour for the river',
    body: 'A bag, a pair of gloves and the way home along the water. That is all.',
    protectionLevel: 'private' as const,
  }
  const task = (label: string, description: string, reportingType: 'DONE' | 'ADD_NOTE' | 'UPLOAD_IMAGE', limit: number | null) => ({
    label,
    description,
    reportingType,
    hidden: false,
    refactoryPeriod: limit ? HOURS_OF_WEEK : 0,
    limitPerRefractoryPeriod: limit,
  })
  const tasks = runAs('noor', 'attachedCard', {
    input: {
      ...common,
      type: 'task',
      pledgeItems: {
        pledge_key: [
          task('I filled a bag', 'Any bag. The bin stands behind the boat shed.', 'DONE', 3),
          task('I looked after a young tree', 'Water it, and note how it looks.', 'ADD_NOTE', null),
          task('I found something odd', 'Keep a picture for the Open Day.', 'UPLOAD_IMAGE', null),
        ],
      },
    },
  })
  const aliases = [{ url: urlOf(tasks), type: 'pledge', title: common.title, color: '' }]
  const pledge = runAs('noor', 'attachedCard', { input: { ...common, type: 'pledge', aliases, displayInNewsfeed: false } })
  const effort = { type: 'PLEDGE', url: urlOf(pledge), status: 'COMPLETE', country: 'GB', countGoal: -1 } as const
  runAs('noor', 'attachedCard', {
    input: {
      ...common,
      url: 'half-an-hour',
      type: 'mobilization',
      distinctChannelDestination: riverChannel('DISTINCT_ACTION_CAMPAIGNS'),
      displayInNewsfeed: true,
      engagementTypes: DEFAULT_ENGAGEMENT,
      mobilizationSettings: { approvalType: 'MANUAL', status: 'COMPLETE', efforts: [effort] },
    },
  })
}

/** A report refers to the card that holds the tasks, not to the pledge. */
function reportPledge(name: Name, taskNumber: number, note?: string) {
  const pledge = cardAt(cardAt('half-an-hour').mobilizationSettings!.efforts![0]!.url!)
  const { url, pledgeItems } = cardAt(pledge.aliases![0]!.url!)
  const group = groupNamed('river-commons')._id
  runAs(name, 'addPledge', {
    input: { url, pledgeId: pledgeItems!.pledgeKeys[taskNumber]!._id, group, supplement: note ? { note } : null },
  })
}

const answers = (values: Record<string, string>) => ({
  parentUrl: '',
  manager: 'posting' as const,
  values: Object.entries(values).map(([id, value]) => ({
    id,
    type: 'shortanswer' as const,
    comparator: 'MULTI_AND_POS' as const,
    customText: null,
    values: [value],
  })),
})

function createVolunteerPosting() {
  const common = { title: 'Lock keeper for Sunday mornings', body: 'Two hours, one lever, and the best view of the valley.' }
  const postingSettings: PostingSettingsInput = {
    type: 'VOLUNTEER',
    status: 'OPEN',
    approvalType: 'MANUAL',
    totalPositionsCount: 2,
    specificationUrl: 'volunteer-posting-formspec',
    postingData: answers({
      postingImage: '/images/defaults/cover_images/CoverPhoto-36.jpg',
      jobTitle: common.title,
      employerName: 'River Commons',
      employerWebsite: 'https://river.greenvalley.example',
      jobLocation: 'The lock below the old mill',
      jobDescription: 'You open the gate for boats, close it behind them, and write their names into the book. We show you how, twice.',
      jobLocationRequirement: 'In-person',
      jobIndustry: 'Natural Resources',
      jobExperience: 'No experience',
      numberGoals: '2',
    }),
  }
  const posting = runAs('noor', 'attachedCard', { input: { ...common, url: 'lock-keeper', type: 'posting', postingSettings } })
  const effort = { type: 'POSTING', url: urlOf(posting), status: 'IN_PROGRESS', count: 0, countGoal: 2 } as const
  runAs('noor', 'attachedCard', {
    input: {
      ...common,
      type: 'mobilization',
      distinctChannelDestination: riverChannel('DISTINCT_VOLUNTEER'),
      displayInNewsfeed: true,
      engagementTypes: DEFAULT_ENGAGEMENT,
      mobilizationSettings: { approvalType: 'MANUAL', status: 'IN_PROGRESS', efforts: [effort] },
    },
  })
}

const applyToPosting = (name: Name, applicantLocation: string, applicantMessage: string) =>
  runAs(name, 'applyToPosting', { input: { url: 'lock-keeper', data: answers({ applicantLocation, applicantMessage }) } })

const createSurvey = () =>
  runAs('noor', 'attachedCard', {
    input: {
      parentUrl: 'spring-clean-up',
      type: 'survey',
      title: 'How was your Saturday?',
      description: 'Four questions, two minutes, and better sandwiches next time.',
      mediaThumb: '/images/scenes/saplings.jpg',
      surveyQuestions: [
        { type: 'Slider', subtype: 'Numeric', prompt: 'How tired are you?', range: [0, 10] },
        { type: 'MultipleChoice', prompt: 'What did you like best?', answers: ['The planting', 'The soup', 'The dog', 'Going home'] },
        { type: 'Text', subtype: 'ShortAnswer', prompt: 'What was missing?' },
        { type: 'Text', subtype: 'LongAnswer', prompt: 'What should we tell the next ones?' },
      ],
    },
  })

export const campaigns: TimedAction[] = [
  { ago: 20 * DAY, run: createPledge },
  { ago: 12 * DAY, run: () => reportPledge('kofi', 0) },
  { ago: 9 * DAY, run: () => reportPledge('greta', 1, 'The one by the bench has seven leaves. It had five on Monday.') },
  { ago: 5 * DAY, run: () => reportPledge('alma', 0) },
  { ago: 2 * DAY, run: () => reportPledge('yusuf', 0) },
  { ago: 7 * DAY, run: createVolunteerPosting },
  { ago: 6 * DAY, run: () => applyToPosting('priya', 'Two minutes away, by water', 'I am on the river anyway, and I like levers.') },
  {
    ago: 5 * DAY,
    run() {
      const appId = runAs('lena', 'applyToPosting', {
        input: {
          url: 'lock-keeper',
          data: answers({
            applicantLocation: 'Above the library',
            applicantMessage: 'I would bring a book, and a second one for the people who wait.',
          }),
        },
      })._id
      runAs('noor', 'updateApplicationStatus', { appId, status: 'ACCEPTED' })
    },
  },
  { ago: 4 * DAY, run: createSurvey },
  { ago: 1 * DAY, run: () => runAs('alma', 'pledgeToTasks', { taskUrls: ['half-an-hour'] }) },
]
