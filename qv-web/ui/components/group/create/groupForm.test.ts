import { expect, test } from 'vitest'
import { getNewGroupInput } from './groupAnswers'
import { getSections, hasOwnPrompt, type Section } from './sections'

test('the mutation that creates a group contains only the answers that the user has given', () => {
  const { username, ...input } = getNewGroupInput({
    groupName: ' Hello_World! ',
    summary: 'We say hello.',
    thumbs: { picture: '/p.jpg', coverPhoto: null },
    groupChatroom: false,
    adminChatroom: true,
    parentId: 'p',
  })
  expect(username).toMatch(/^hello-world\w+$/)
  expect(input).toEqual({
    name: 'Hello_World!',
    summary: 'We say hello.',
    picture: '/p.jpg',
    parentId: 'p',
    settings: { groupChatroom: false, adminChatroom: true },
  })
  expect(getNewGroupInput({ groupName: 'Choir' }).settings).toEqual({})
})

const section = (title: string, rankOrder: number, label?: string) =>
  ({ title, rankOrder, prompt: 'What is new?', tags: { results: label ? [{ label }] : [] } }) as unknown as Section
const book = (subtype: string | null, ...children: Section[]) => ({ subtype, children }) as never

test('the creator of a group can change or leave out every chapter of the template except the required ones', () => {
  const dates = section('Dates', 2)
  const news = section('News', 1, 'Template-No-Prompt')
  const directory = book('DIRECTORY', dates, section('Rules', 0, 'Template-Required'), news)
  expect(getSections([book('CHANNELS', section('Chat', 1)), directory])).toEqual([news, dates])
  expect(getSections([book(null, dates), book('CHANNELS', news)])).toEqual([dates])
  expect(getSections([])).toEqual([])
  expect([dates, news, { ...dates, prompt: '' }].map(hasOwnPrompt)).toEqual([true, false, false])
})
