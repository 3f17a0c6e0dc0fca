import { createAccount } from '../account/accounts'
import { addClassCode } from '../account/classCodes'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

interface Person {
  full_name: string
  short_bio: string
  /** Answers to the platform's two questions; see platform.ts. */
  likes: string[]
  free: string[]
}

export const PEOPLE = {
  ruth: {
    full_name: 'Ruth Okafor',
    short_bio: 'Keeps the keys of the harbour house, and knows who has the other ones.',
    likes: ['Making things', 'Music'],
    free: ['Early mornings', 'Evenings'],
  },
  noor: {
    full_name: 'Noor Bakker',
    short_bio: 'River warden. I know every bend between the mill and the sea.',
    likes: ['Water', 'Birds'],
    free: ['Early mornings', 'Weekends'],
  },
  ines: {
    full_name: 'Inês Lopes',
    short_bio: "I write down what went wrong, so that it needn't for you.",
    likes: ['Gardens', 'Making things'],
    free: ['Weekends'],
  },
  tomas: {
    full_name: 'Tomás Ortega',
    short_bio: 'Grows beans and measures everything else.',
    likes: ['Gardens', 'Water'],
    free: ['Evenings', 'Weekends'],
  },
  kofi: {
    full_name: 'Kofi Amoah',
    short_bio: 'Two boats, four paddles, one dry pair of socks.',
    likes: ['Water', 'Boats'],
    free: ['Early mornings', 'Weekends'],
  },
  alma: {
    full_name: 'Alma Moreau',
    short_bio: 'Bakes at four, rows at seven, asleep by nine.',
    likes: ['Boats', 'Music', 'Making things'],
    free: ['Early mornings', 'Weekends'],
  },
  mei: {
    full_name: 'Mei Tanaka',
    short_bio: 'Conducts people who say that they cannot sing.',
    likes: ['Music'],
    free: ['Evenings'],
  },
  greta: {
    full_name: 'Greta Holm',
    short_bio: 'Taught geography for forty years. Now I go and look.',
    likes: ['Birds', 'Music'],
    free: ['Early mornings'],
  },
  samuel: {
    full_name: 'Samuel Reyes',
    short_bio: 'Potter. The crooked ones are mine as well.',
    likes: ['Making things', 'Gardens'],
    free: ['Evenings', 'Weekends'],
  },
  priya: {
    full_name: 'Priya Nair',
    short_bio: 'Vet on weekdays, in a kayak on all others.',
    likes: ['Boats', 'Water', 'Birds'],
    free: ['Weekends'],
  },
  yusuf: {
    full_name: 'Yusuf Demir',
    short_bio: 'Cooks for two hundred children, and then for friends.',
    likes: ['Gardens', 'Making things'],
    free: ['Evenings'],
  },
  lena: {
    full_name: 'Lena Fischer',
    short_bio: 'Librarian. Yes, you may bring the dog.',
    likes: ['Birds', 'Making things'],
    free: ['Evenings', 'Weekends'],
  },
  jonas: {
    full_name: 'Jonas Lind',
    short_bio: 'New in town, with a bicycle and a cello.',
    likes: ['Music', 'Boats'],
    free: ['Evenings'],
  },
} satisfies Record<string, Person>

export type Name = keyof typeof PEOPLE

export const EVERYBODY = Object.keys(PEOPLE) as Name[]

const ARRIVAL = 80 * DAY

const answer = (id: string, values: string[]) => ({ id, type: 'dropdown' as const, comparator: 'MULTI_AND_POS' as const, values })

export const accountActions = (password: string): TimedAction[] =>
  EVERYBODY.map((username, index) => {
    const { full_name, short_bio, likes, free }: Person = PEOPLE[username]
    const values = [answer('likes', likes), answer('free', free)]
    const account: Parameters<typeof createAccount>[0] = {
      type: username === 'lena' ? 'guardian' : 'normal',
      username,
      email: `${username}@greenvalley.example`,
      password,
      isVerified: true,
      isUserSuperAdmin: username === 'ruth',
      library: 'quorvane',
      profile: { full_name, short_bio, customFields: [{ manager: 'platform', parent: null, parentGroup: null, values }] },
    }
    return { ago: username === 'jonas' ? 3 * DAY : ARRIVAL - index, run: () => createAccount(account) }
  })

const FRIENDS: [Name, Name][] = [
  ['alma', 'noor'],
  ['ines', 'alma'],
  ['kofi', 'alma'],
  ['alma', 'mei'],
  ['noor', 'kofi'],
  ['noor', 'greta'],
  ['tomas', 'ines'],
  ['tomas', 'noor'],
  ['priya', 'kofi'],
  ['samuel', 'yusuf'],
  ['lena', 'greta'],
  ['ruth', 'lena'],
  ['ruth', 'noor'],
]

const updateConnection = (name: Name, other: Name, action: 'requestConnection' | 'acceptConnection') =>
  runAs(name, 'updateConnection', { input: { userId: idOf(other), action } })

/** Lena's children, in the quest edition. */
const HEROES = [
  ['Mika', 9, 'speedy', '#F8BC93'],
  ['Juno', 7, 'wonder', '#D69569'],
] as const

export const connectionActions: TimedAction[] = [
  ...FRIENDS.flatMap(([one, other], index) => [
    { ago: 50 * DAY - index, run: () => updateConnection(one, other, 'requestConnection') },
    { ago: 49 * DAY - index, run: () => updateConnection(other, one, 'acceptConnection') },
  ]),
  { ago: 20, run: () => updateConnection('jonas', 'alma', 'requestConnection') },
  { ago: 40 * DAY, run: () => runAs('alma', 'followUser', { _id: idOf('greta') }) },
  {
    ago: 30 * DAY,
    run: () => {
      for (const [name, age, avatar, skinTone] of HEROES)
        runAs('lena', 'createChildUser', { input: { name, simple: { name, age }, avatar: { avatar, skinTone } } })
      addClassCode(idOf('lena'), 'OWLS')
    },
  },
]
