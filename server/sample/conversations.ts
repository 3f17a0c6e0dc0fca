import { groupChat } from '../conversation/groupChats'
import { groupNamed } from './groups'
import { type Name, PEOPLE } from './people'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

type Line = [by: Name, ago: number, text: string]

interface Conversation {
  /** The group whose chat it is. Without one, `people` are the participants. */
  group?: string
  people?: [Name, ...Name[]]
  title?: string
  lines: Line[]
  /** People who have read all messages, apart from the author of the last one. */
  read: Name[]
}

const CONVERSATIONS: Conversation[] = [
  {
    group: 'river-commons',
    lines: [
      ['greta', 3 * DAY, 'Could somebody look at the rope by the willow? It has more knots than rope.'],
      ['kofi', 3 * DAY - 1, 'On it.'],
      ['noor', 5.6, 'Morning! The water is a hand lower than last week, so the mill side is open.'],
      ['alma', 5.5, "Great. I'll be there at ten with the long gloves."],
      ['alma', 5.45, 'Do we have enough stakes?'],
      ['noor', 5.3, 'Sixty, I think. @kofi counted them.'],
      ['kofi', 4.9, 'Sixty-four. I can bring the second boat.'],
    ],
    read: ['alma', 'noor', 'greta'],
  },
  {
    people: ['noor', 'alma'],
    lines: [
      ['alma', 2 * DAY, 'I left a loaf on your doorstep. If it is gone, ask the gull.'],
      ['noor', 2 * DAY - 1, 'The gull says thank you. I got the other half.'],
      ['noor', 0.6, 'Did you see the kingfisher photo?'],
    ],
    read: [],
  },
  {
    group: 'night-choir',
    lines: [
      ['mei', 6 * DAY, 'Second verse, slower. We are not catching a train.'],
      ['greta', 6 * DAY - 2, 'Some of us are. The last ferry goes at ten.'],
      ['mei', 26, '@all the key is under the blue pot'],
    ],
    read: ['greta'],
  },
  {
    people: ['ines', 'alma'],
    lines: [
      ['alma', 3 * DAY + 2, 'My tomatoes have yellow leaves with green veins. Are they sulking?'],
      [
        'ines',
        3 * DAY + 1,
        'They want iron. Or rather: there is plenty, but your soil holds on to it. Coffee grounds, a handful each week.',
      ],
      ['alma', 3 * DAY, 'thank you, that helps a lot'],
    ],
    read: ['ines'],
  },
  {
    people: ['kofi', 'alma', 'priya', 'noor'],
    title: 'Sunday, six o’clock',
    lines: [
      ['kofi', 4 * DAY, 'In the morning, to be clear.'],
      ['priya', 4 * DAY - 1, 'I have seen your idea of morning.'],
      ['alma', 4 * DAY - 2, 'I will have been up for two hours. Who wants rolls?'],
      ['noor', 4 * DAY - 3, 'Everybody. Always.'],
    ],
    read: ['kofi', 'alma', 'priya'],
  },
  {
    people: ['jonas', 'mei'],
    lines: [
      ['mei', 17, 'About that cello of yours. Are you free on Tuesdays?'],
      ['jonas', 16, 'I am free on all days. I know four people here, and two of them are the same gull.'],
      ['mei', 10, 'Then you have an invitation. Look at your notifications.'],
    ],
    read: [],
  },
  {
    people: ['ruth', 'noor'],
    lines: [
      ['ruth', 2 * DAY, 'The insurance for the Open Day is signed. They asked whether the wheel is dangerous.'],
      ['noor', 2 * DAY - 1, 'Only to people who lean on it.'],
    ],
    read: ['ruth'],
  },
]

/** Turns "@name" into a mention, in the format of the editor. */
const withMentions = (text: string) =>
  text.replace(/@(\w+)/g, (_, name: string) =>
    name === 'all' ? '[@all](qv:userMention:MENTION_ALL)' : `[@${PEOPLE[name as Name].full_name}](qv:userMention:${idOf(name as Name)})`,
  )

const createActions = ({ group, people, title, lines, read }: Conversation): TimedAction[] => {
  const findOrCreateThread = () => {
    if (group) return groupChat(groupNamed(group), 'OFFICIAL_GROUP_CHAT')!._id
    const [first, ...others] = people!
    return runAs(first, 'createMessageThread', { input: { participants: others.map(idOf), displayName: title } })._id
  }
  let threadId = ''
  const end = lines.at(-1)![1]
  return [
    {
      ago: lines[0]![1] + 0.01,
      run() {
        threadId = findOrCreateThread()
      },
    },
    ...lines.map(([by, ago, text]) => ({ ago, run: () => runAs(by, 'addMessage', { input: { threadId, text: withMentions(text) } }) })),
    ...read.map((name) => ({
      ago: end * 0.9,
      run: () => runAs(name, 'updateHasUnreadMessages', { threadId, hasUnreadMessages: false }),
    })),
  ]
}

export const conversations = CONVERSATIONS.flatMap(createActions)
