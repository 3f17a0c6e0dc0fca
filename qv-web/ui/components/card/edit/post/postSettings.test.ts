import { expect, test } from 'vitest'
import { getCardValues } from '../../../editing/useCardValues'
import { POST_SETTINGS } from './postSettings'

test.each([
  [
    'text',
    ['displaySocialHeaders', 'displayInNewsfeed', 'showCreateChildren', 'rankOrder', 'engagementTypes', 'defaultViewType'],
    ['isTemplate', 'showTitle', 'canMembersSuggestEdits'],
  ],
  ['blog', ['displaySocialHeaders', 'displayInNewsfeed', 'rankOrder', 'engagementTypes', 'defaultViewType'], ['canMembersSuggestEdits']],
  ['linktile', ['displayInNewsfeed', 'rankOrder'], ['canMembersSuggestEdits']],
  ['postbox', ['displayInNewsfeed', 'rankOrder'], []],
  ['votegallery', ['displayInNewsfeed', 'rankOrder', 'engagementTypes'], ['canMembersSuggestEdits']],
  ['metachannel', ['displayInNewsfeed', 'rankOrder'], []],
])('the form of a %s card offers only the settings that apply to this type', (type, settings, more) => {
  const values = getCardValues({ type, state: {}, canChooseAnonymity: true, setState: () => undefined })
  const offered = POST_SETTINGS.filter(({ isAvailable }) => !isAvailable || isAvailable(values))
  expect(offered.flatMap(({ permissions }) => permissions)).toEqual([...settings, ...more])
})
