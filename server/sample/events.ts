import { DEFAULT_ENGAGEMENT } from '../card/card'
import { createGroup } from '../group/changes'
import { users } from '../store/records'
import { groupNamed, joinGroup } from './groups'
import type { Name } from './people'
import { DAY, idOf, runAs, type TimedAction } from './timeline'

const createLocation = (name: string, street: string, latitude: number, longitude: number) => ({
  type: 'in_person' as const,
  venue: {
    name,
    location: {
      formatted_address: `${street}, Green Valley, United Kingdom`,
      city: 'Green Valley',
      country: 'GB',
      location: { latitude, longitude },
    },
  },
})
const MILL = createLocation('The old mill', 'Mill Lane 1', 52.04, 1.16)
const QUAY = createLocation('The quay', 'Harbour Street 3', 52.05, 1.17)

/** A time span some days from today, between two full hours (UTC). */
function between(days: number, from: number, to: number) {
  const at = (hour: number) => {
    const time = new Date()
    time.setUTCDate(time.getUTCDate() + days)
    time.setUTCHours(hour, 0, 0, 0)
    return time.toISOString()
  }
  return {
    dates: [{ startDate: at(0), endDate: at(0) }],
    startTime: at(from),
    endTime: at(to),
    displayStartTime: true,
    displayEndTime: true,
    timeZone: { name: 'Europe/London' },
  }
}

const OPEN_DAY = 9

const SESSIONS: { by: Name; from: number; to: number; title: string; headline: string; description: string }[] = [
  {
    by: 'samuel',
    from: 10,
    to: 11,
    title: 'The wheel turns',
    headline: 'Please stand behind the rope',
    description: 'Samuel opens the sluice, and we all hold our breath.',
  },
  {
    by: 'greta',
    from: 11,
    to: 13,
    title: 'Who lives at the weir?',
    headline: 'A slow walk of one kilometre',
    description: 'Greta brings six pairs of binoculars.',
  },
  {
    by: 'kofi',
    from: 14,
    to: 16,
    title: 'Boats for everybody',
    headline: 'From eight years on, with a life jacket',
    description: 'Kofi and the Kayak Rangers take you to the bend and back.',
  },
]

const eventsChannel = () => ({ groupId: groupNamed('harbour-commons')._id, subtype: 'DISTINCT_EVENTS' })

function createOpenDay(day: ReturnType<typeof between>, sessionTimes: ReturnType<typeof between>[]) {
  const speaker = ({ by }: { by: Name }) => ({ url: idOf(by), type: 'alias_user' })
  const name = 'Open Day at the Old Mill'
  const group = createGroup(
    users.get(idOf('noor'))!,
    {
      username: 'open-day',
      name,
      summary: 'The wheel turns again, for the first time in sixty years.',
      subtype: 'event',
      picture: '/images/scenes/mill.jpg',
      coverPhoto: '/images/scenes/mill.jpg',
      settings: { protectionLevel: 'public', enableGroupNewsfeed: true },
      eventOverviewDetails: {
        ...day,
        title: name,
        description: 'Come and see what four winters of sanding look like. There is soup, there are boats, and it costs nothing.',
        eventLocationSettings: MILL,
        speakerSettings: { aliases: SESSIONS.map(speaker) },
        sponsorSettings: {
          description: 'They gave wood, flour and patience.',
          tiers: [
            {
              name: 'Friends of the wheel',
              order: 0,
              sponsors: [{ name: 'Harbour Bakery', link: 'https://bakery.greenvalley.example', logo: '/images/scenes/bread.jpg' }],
            },
          ],
        },
      },
      timeAndPlaceSettings: SESSIONS.map((session, index) => ({
        ...sessionTimes[index],
        title: session.title,
        headline: session.headline,
        description: session.description,
        eventLocationSettings: MILL,
        speakerSettings: { aliases: [speaker(session)] },
      })),
    },
    groupNamed('harbour-commons'),
  )
  // The card that shows the event in its parent group.
  const aliases = [{ url: group._id, type: 'alias_group' }]
  runAs('ruth', 'attachedCard', {
    input: { distinctChannelDestination: eventsChannel(), title: name, type: 'group', aliases, engagementTypes: DEFAULT_ENGAGEMENT },
  })
}

const createEvent = (by: Name, title: string, description: string, mediaThumb: string, time: ReturnType<typeof between>) =>
  runAs(by, 'attachedCard', {
    input: {
      type: 'event',
      title,
      body: description,
      description,
      mediaThumb,
      displayInNewsfeed: true,
      engagementTypes: DEFAULT_ENGAGEMENT,
      distinctChannelDestination: eventsChannel(),
      eventOverviewDetails: { ...time, title, description, eventLocationSettings: QUAY },
    },
  })

const respond = (name: Name, cardUrl: string, status: 'GOING' | 'INTERESTED') => runAs(name, 'rsvpToEvent', { cardUrl, status })
const openDayInput = (name: Name) => ({ groupId: groupNamed('open-day')._id, userId: idOf(name) })

/** Events take place relative to today's date, not to the time of the action that creates them. */
export function events(): TimedAction[] {
  const day = between(OPEN_DAY, 10, 17)
  const sessions = SESSIONS.map(({ from, to }) => between(OPEN_DAY, from, to))
  const paddle = between(3, 20, 22)
  const concert = between(-4, 18, 20)
  return [
    { ago: 10 * DAY, run: () => createOpenDay(day, sessions) },
    ...(['samuel', 'kofi', 'yusuf', 'greta', 'alma'] as const).map((name, index) => ({
      ago: 9 * DAY - index * 7,
      run: () => joinGroup('open-day', name),
    })),
    { ago: 3 * DAY, run: () => runAs('lena', 'expressInterestInGroup', openDayInput('lena')) },
    { ago: 2 * DAY, run: () => runAs('tomas', 'respondNotGoingToGroupEvent', openDayInput('tomas')) },
    {
      ago: 14 * DAY,
      run: () =>
        createEvent('ruth', 'Concert on the quay', 'The Night Choir, two fiddles and the tide.', '/images/scenes/lanterns.jpg', concert),
    },
    {
      ago: 4.5 * DAY,
      run: () =>
        createEvent(
          'ruth',
          'Moonlight paddle',
          'Out with the last light, back by the lamps. Kofi has eight spare paddles.',
          '/images/scenes/kayaks.jpg',
          paddle,
        ),
    },
    { ago: 4 * DAY, run: () => respond('kofi', 'moonlight-paddle', 'GOING') },
    { ago: 3.5 * DAY, run: () => respond('priya', 'moonlight-paddle', 'GOING') },
    { ago: 30, run: () => respond('alma', 'moonlight-paddle', 'GOING') },
    { ago: 18, run: () => respond('jonas', 'moonlight-paddle', 'INTERESTED') },
  ]
}
