import { describe, expect, test } from 'vitest'
import { toRainbowRoadInput } from '../../navigation/rainbowRoadInput'
import type { Road } from '../road/roadNodes'
import { getQuestForm, getRoadForm, getRoadUpdate, toQuestInput } from './roadForm'

const STORED = {
  title: 'Sky Forge',
  description: 'Build something that flies.',
  media: { icon: '/kite.png' },
  library_settings: { engagementTypes: ['heart'] },
  rainbowRoadSettings: {
    font: 'tamberly',
    header: { color: '#000', darkMode: true, image: '', showTopInfo: true },
    body: { color: '#fff', darkMode: false, image: null },
    nodes: { circleSize: 'large', icon: '/plus.png', lineStyle: 'none', lineColor: '#fff', outline: false, winding: true },
    questSettings: {
      creationsChannel: { url: 'things-that-fly', title: 'Things that fly' },
      creationNodeSettings: { icon: '/creation.png', backgroundImage: null, showMetaInformation: true },
    },
  },
} as unknown as Parameters<typeof getQuestForm>[0]

describe('the form of a road', () => {
  test('returns the stored values if nothing was changed', () => {
    const { font, header, body, nodes } = STORED!.rainbowRoadSettings!
    const creationNodeSettings = { icon: '/creation.png', backgroundImage: null, showMetaInformation: true }
    expect(toRainbowRoadInput(getRoadForm(STORED)).rainbowRoadSettings).toEqual({ font, header, body, nodes })
    expect(toQuestInput(getQuestForm(STORED))).toEqual({
      title: 'Sky Forge',
      description: 'Build something that flies.',
      mediaIcon: '/kite.png',
      engagementTypes: ['heart'],
      rainbowRoadSettings: { font, header, body, nodes, questSettings: { creationsChannelUrl: 'things-that-fly', creationNodeSettings } },
    })
  })

  test('sends only the changed fields and their previous values', () => {
    const road = { _id: 'sky', ...STORED } as Road
    const form = getQuestForm(road)
    expect(getRoadUpdate(road, toQuestInput(form))).toEqual({ input: { cardID: 'sky' }, before: {} })
    const edited = { ...form, main: { ...form.main, title: 'Sky' }, header: { ...form.header, darkMode: false } }
    expect(getRoadUpdate(road, toQuestInput(edited))).toMatchObject({
      input: { cardID: 'sky', title: 'Sky', rainbowRoadSettings: { header: { color: '#000', darkMode: false } } },
      before: { title: 'Sky Forge', rainbowRoadSettings: { header: { color: '#000', darkMode: true } } },
    })
    const withoutSettings = { title: 'Sky Forge' } as Road
    const update = getRoadUpdate(withoutSettings, toRainbowRoadInput(getRoadForm(withoutSettings)))
    expect(update.input).toMatchObject({ rainbowRoadSettings: { body: { darkMode: true } } })
  })

  test('has no pictures for a new road, and hides the line above the title for a new quest', () => {
    const road = toRainbowRoadInput(getRoadForm()).rainbowRoadSettings
    expect(road).toMatchObject({ header: { showTopInfo: true, image: null }, body: { darkMode: true, image: null }, nodes: { icon: null } })
    expect(toQuestInput(getQuestForm()).rainbowRoadSettings).toMatchObject({
      header: { showTopInfo: false },
      questSettings: { creationsChannelUrl: '', creationNodeSettings: { icon: null, backgroundImage: null } },
    })
  })
})
