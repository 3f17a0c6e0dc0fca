import { createGroup, type NewGroup } from '../group/changes'
import { inviteByEmail } from '../group/emailInvitations'
import { setStanding } from '../group/standing'
import { groups, users } from '../store/records'
import { EVERYBODY, type Name } from './people'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

export const groupNamed = (username: string) => groups.first({ username })!

interface SampleGroup extends NewGroup {
  username: string
  founder: Name
  /** How many days ago. */
  founded: number
  parent?: string
  members?: Name[]
}

// Fixed ids of the groups to which the home buttons lead, in the local deployment and in others that run on this server.
const HOME_ID = '686f6d6567726f7570000000'
const VERDANCE_ID = '76657264616e636500000000'
const LUMEN_COMMONS_ID = '6c756d656e636f6d6d6f6e73'
const TOLLGATE_HUB_ID = '746f6c6c6761746568756200'

const cover = (number: number) => `/images/defaults/cover_images/CoverPhoto-${number}.jpg`

const GROUPS: SampleGroup[] = [
  {
    _id: HOME_ID,
    username: 'harbour-commons',
    name: 'Harbour Commons',
    summary: 'The noticeboard of the whole harbour: what is on, who needs a hand, what washed up.',
    coverPhoto: cover(11),
    settings: { protectionLevel: 'public', shortCode: 'HARBOUR', recommendations: true, enableGroupNewsfeed: true },
    founder: 'ruth',
    founded: 75,
    members: EVERYBODY,
  },
  {
    _id: VERDANCE_ID,
    username: 'verdance',
    name: 'Verdance',
    summary: 'Seeds, cuttings and advice, handed over the fence.',
    coverPhoto: cover(8),
    settings: { protectionLevel: 'public', shortCode: 'VERDANCE', enableGroupNewsfeed: true },
    founder: 'ruth',
    founded: 40,
    members: ['ines', 'greta'],
  },
  {
    _id: LUMEN_COMMONS_ID,
    username: 'lumen-commons',
    name: 'Lumen Commons',
    summary: 'The lamps along the harbour, and who keeps them lit.',
    coverPhoto: cover(4),
    settings: { protectionLevel: 'public', shortCode: 'LMCOM', enableGroupNewsfeed: true },
    founder: 'ruth',
    founded: 39,
    members: ['kofi'],
  },
  {
    _id: TOLLGATE_HUB_ID,
    username: 'tollgate-hub',
    name: 'Tollgate Hub',
    summary: 'Desks in the old toll house, and whoever sits at them.',
    coverPhoto: cover(17),
    settings: { protectionLevel: 'public', shortCode: 'TOLLGATEHUB', enableGroupNewsfeed: true },
    founder: 'ruth',
    founded: 38,
    members: ['mei'],
  },
  {
    username: 'green-valley',
    name: 'Green Valley',
    summary: 'Everybody who lives between the two bridges.',
    coverPhoto: cover(13),
    settings: { protectionLevel: 'public', shortCode: 'VALLEY', recommendations: true },
    founder: 'ruth',
    founded: 74,
    members: ['noor', 'alma', 'greta', 'tomas', 'lena', 'yusuf', 'priya'],
  },
  {
    username: 'river-commons',
    name: 'River Commons',
    summary: 'We look after nine kilometres of riverbank, together.',
    coverPhoto: cover(40),
    settings: {
      groupChatroom: true,
      enableGroupNewsfeed: true,
      protectionLevel: 'private',
      approvalRequired: true,
      adminChatroom: true,
      recommendations: true,
      canMembersSuggestEdits: true,
      shortCode: 'RIVER',
      registrationTitle: 'Come down to the river',
      registrationDescription: 'We meet every second Saturday. Boots help, experience does not matter.',
      customSignupFields: [
        {
          id: 'boots',
          index: 0,
          type: 'dropdown',
          prompt: 'Do you have rubber boots?',
          options: ['Yes', 'No, size 36 to 40', 'No, size 41 or more'],
          showOnSignup: true,
          defaultComparator: 'NONE',
        },
      ],
    },
    parent: 'green-valley',
    founder: 'noor',
    founded: 70,
    members: ['kofi', 'alma', 'greta', 'tomas', 'ines', 'priya', 'yusuf', 'samuel', 'lena'],
  },
  {
    username: 'old-mill',
    name: 'Old Mill',
    summary: 'A wheel, a roof and a great deal of sanding.',
    picture: '/images/scenes/mill.jpg',
    settings: { enableGroupNewsfeed: true, protectionLevel: 'private', approvalRequired: false },
    parent: 'river-commons',
    founder: 'samuel',
    founded: 45,
    members: ['noor', 'alma', 'yusuf'],
  },
  {
    username: 'bird-walks',
    name: 'Bird Walks',
    summary: 'Slow, quiet, and back in time for breakfast.',
    picture: '/images/scenes/kingfisher.jpg',
    settings: { enableGroupNewsfeed: true, protectionLevel: 'public' },
    parent: 'river-commons',
    founder: 'greta',
    founded: 44,
    members: ['noor', 'priya', 'lena', 'alma'],
  },
  {
    username: 'kayak-rangers',
    name: 'Kayak Rangers',
    summary: 'We fetch what the river took: bottles, balls, once a garden chair.',
    picture: '/images/scenes/kayaks.jpg',
    settings: { enableGroupNewsfeed: true, protectionLevel: 'private', approvalRequired: false },
    parent: 'river-commons',
    founder: 'kofi',
    founded: 43,
    members: ['priya', 'alma', 'noor'],
  },
  {
    username: 'night-choir',
    name: 'Night Choir',
    summary: 'Tuesdays at nine. Nobody has to be good.',
    coverPhoto: '/images/scenes/lanterns.jpg',
    settings: { groupChatroom: true, enableGroupNewsfeed: true, protectionLevel: 'secret', shortCode: 'ALTO' },
    founder: 'mei',
    founded: 60,
    members: ['alma', 'greta', 'kofi', 'ruth'],
  },
  {
    username: 'field-notes',
    name: 'Field Notes',
    summary: 'What we learned with our hands in the ground.',
    coverPhoto: '/images/scenes/soil.jpg',
    settings: { enableGroupNewsfeed: true, protectionLevel: 'public', shortCode: 'SOIL', recommendations: true },
    founder: 'ines',
    founded: 65,
    members: ['tomas', 'alma', 'samuel', 'yusuf', 'greta', 'lena'],
  },
  {
    username: 'kiln-house',
    name: 'Kiln House',
    summary: 'Eight wheels, two kilns, one rule: wash your bucket.',
    coverPhoto: '/images/scenes/pots.jpg',
    settings: { enableGroupNewsfeed: true, protectionLevel: 'private', approvalRequired: false, shortCode: 'CLAY' },
    founder: 'samuel',
    founded: 55,
    members: ['ines', 'lena'],
  },
]

export const joinGroup = (group: string, name: Name) => setStanding(groupNamed(group), idOf(name), 'member')

export const groupActions: TimedAction[] = [
  ...GROUPS.flatMap(({ founder, founded, parent, members = [], ...input }) => [
    {
      ago: founded * DAY,
      run: () => createGroup(users.get(idOf(founder))!, input, parent ? groupNamed(parent) : undefined),
    },
    ...members
      .filter((name) => name !== founder)
      .map((name, index) => ({
        ago: name === 'jonas' ? 70 : founded * DAY - 1 - index * 3,
        run: () => joinGroup(input.username, name),
      })),
  ]),
  // Jonas has asked to join one group, and was invited to another.
  { ago: 22, run: () => runAs('jonas', 'addUserToGroup', { groupId: groupNamed('river-commons')._id, userId: idOf('jonas') }) },
  { ago: 9, run: () => runAs('mei', 'addUserToGroup', { groupId: groupNamed('night-choir')._id, userId: idOf('jonas') }) },
  {
    ago: 5 * DAY,
    run: () => inviteByEmail(users.get(idOf('noor'))!, groupNamed('river-commons'), 'sofia@greenvalley.example', null),
  },
]
