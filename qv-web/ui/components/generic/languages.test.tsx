// @vitest-environment happy-dom
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import i18next from 'i18next'
import { initReactI18next } from 'react-i18next'
import { beforeEach, expect, it, vi } from 'vitest'
import { COUNTRY_NAMES, CountryFlag } from './countries'
import { getWhitelabelVerbage, isSupportedLanguage, LANGUAGE_NAMES, LanguageSelect, offeredLanguages } from './languages'

const config = vi.hoisted(() => ({ TRANSLATED_LANGUAGES: ['de', 'en', 'fr'], isTranslated: (): boolean => false }))
vi.mock('qv-core/config/languages', () => config)

beforeEach(() =>
  i18next.use(initReactI18next).init({
    lng: 'en-US',
    ns: 'common',
    showSupportNotice: false,
    resources: { de: { common: { you_selected: 'Gewählt', 'languages.names.de': 'Deutsch' } } },
  }),
)

const supported = (...codes: Array<string | null>) => codes.filter(isSupportedLanguage)

it('a language is recognized only by its exact code', () => {
  expect([Object.keys(LANGUAGE_NAMES).length, Object.keys(COUNTRY_NAMES).length]).toEqual([81, 251])
  expect(supported('zh ', 'zh', 'en', 'en-us', 'en-US', '-none-', '', null)).toEqual(['zh ', 'en-US'])
})

it.each([
  [
    ['en', 'fi'],
    ['en-US', 'fi'],
  ],
  [['en'], []],
])('with translations for %j the offered languages are %j', (translated, offered) => {
  config.TRANSLATED_LANGUAGES = translated
  expect(offeredLanguages()).toEqual(offered)
  config.TRANSLATED_LANGUAGES = ['de', 'en', 'fr']
})

it('all languages are offered if a service translates the interface', () => {
  config.isTranslated = () => true
  expect([offeredLanguages().length, offeredLanguages()[0]]).toEqual([80, 'en-US'])
  config.isTranslated = () => false
})

it.each([
  ['the page changes to a confirmed language', true, 'de', true, 'Gewählt: Deutsch', ['de'], 'de'],
  ["the page keeps its language if the user doesn't confirm", true, 'de', false, 'Gewählt: Deutsch', [], 'en-US'],
  ['nothing happens when no language is chosen', true, '-none-', true, undefined, [], 'en-US'],
  ['a language can be chosen without changing that of the page', false, 'de', true, undefined, ['de'], 'en-US'],
])('LanguageSelect: %s', async (_title, enableSwitchLanguage, code, answer, question, reported, language) => {
  const confirm = vi.fn(() => answer)
  vi.stubGlobal('confirm', confirm)
  const chosen: string[] = []
  render(
    <LanguageSelect
      value="fr"
      enableSwitchLanguage={enableSwitchLanguage}
      handleChange={(event) => chosen.push(event.currentTarget.value)}
    />,
  )
  const select = screen.getByRole<HTMLSelectElement>('combobox', { name: 'language selector' })
  fireEvent.change(select, { target: { value: code } })
  await waitFor(() => expect([confirm.mock.calls.flat()[0], chosen, i18next.language]).toEqual([question, reported, language]))
  await waitFor(() => expect(select.value).toBe('fr'))
  document.body.innerHTML = ''
})

it('a flag is shown for a country, but not while no country is chosen', () => {
  const { container } = render(
    <>
      <CountryFlag countryCode="-none-" />
      <CountryFlag countryCode="" />
      <CountryFlag countryCode="FR" position="left" customClass="mine" />
    </>,
  )
  expect(container.children).toHaveLength(1)
  const flag = container.firstElementChild as HTMLElement
  expect([flag.className, flag.style.backgroundImage]).toEqual(['mine', expect.stringContaining(encodeURIComponent('🇫🇷'))])
})

it('a card can replace a text of the interface with its own wording', () => {
  const entries = [{ _id: 'common:pledgers', value: 'Supporters' }]
  expect([getWhitelabelVerbage('common:pledgers', entries), getWhitelabelVerbage('common:total', entries)]).toEqual([
    'Supporters',
    'common:total',
  ])
})
