import { createPlatform, templates } from '../setup'
import { SITE_NAME } from '../siteName'
import { users } from '../store/records'
import { groupNamed } from './groups'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

const LIKES = ['Water', 'Boats', 'Birds', 'Gardens', 'Music', 'Making things']
const FREE = ['Early mornings', 'Evenings', 'Weekends']

const question = (id: string, index: number, prompt: string, options: string[]) => ({
  id,
  index,
  prompt,
  options,
  type: 'dropdown' as const,
  customText: '',
  selectMultiple: true,
  required: false,
  showOnSignup: false,
  defaultComparator: 'MULTI_AND_POS' as const,
})

/** Questions that all users are asked, to recommend people with similar answers. */
function createPlatformQuestions() {
  const owner = groupNamed('harbour-commons')._id
  const fields = [question('likes', 0, 'What brings you outdoors?', LIKES), question('free', 1, 'When do you have time?', FREE)]
  const form = { fieldGroups: null, required: null, fields }
  const formCardUrl = `group-formspec-${owner}`
  runAs('ruth', 'attachedCard', {
    input: { url: formCardUrl, type: 'formspec', body: '', formSpecificationSettings: { type: 'STANDARD', form } },
  })
  // The group's own questions are those of the platform.
  runAs('ruth', 'updateGroup', { input: { _id: owner, settings: { formSpecUrl: formCardUrl } } })
  const platformSettings = { platformGroupOwner: owner, forms: [{ formCardUrl, respondents: ['USER'] }] }
  runAs('ruth', 'updatePlatform', { input: { platformSettings } })
  runAs('ruth', 'updateCard', { input: { cardUrl: 'root', title: SITE_NAME, body: 'Where the harbour meets.' } })
}

export const platform: TimedAction[] = [
  { ago: 80 * DAY - 1, run: () => createPlatform(users.get(idOf('ruth'))!) },
  { ago: 73 * DAY, run: createPlatformQuestions },
  // Created first, so that their slugs get no suffix.
  ...templates.map((createTemplate, index) => ({ ago: 72 * DAY - index, run: () => createTemplate(users.get(idOf('ruth'))!) })),
]
