// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'

const request = vi.fn<(url: string) => Promise<Response>>()

beforeEach(() => {
  localStorage.clear()
  request.mockReset().mockImplementation(async () => Response.json({ 'menu.home': 'Home', greeting: 'Hello' }))
  vi.stubGlobal('fetch', request)
})

/** Loads a new instance of the module, as on a page visit. */
async function visit() {
  vi.resetModules()
  const { initI18n } = await import('./translations')
  const { default: i18next } = await import('i18next')
  const onReady = vi.fn()
  initI18n(onReady)
  expect(onReady).toHaveBeenCalledOnce()
  return i18next
}

const requestedLanguages = () => request.mock.calls.map(([url]) => new URL(url).searchParams.get('lng'))

it('texts with an English default in the code are shown at once, all others when the translations have loaded', async () => {
  const { t } = await visit()
  expect([t('common:a', 'A {{n}}', { n: '<1>' }), t('common:menu.home')]).toEqual(['A <1>', ''])
  await vi.waitFor(() => expect(t('common:menu.home')).toBe('Home'))
  expect([t('common:missing.key'), t('Our own: words')]).toEqual(['missing.key', 'Our own: words'])
  expect(request.mock.calls).toEqual([[expect.stringMatching(/\?lng=en&v=3\.1\.77$/)]])
})

it('cached translations are fetched again only after a week', async () => {
  const first = await visit()
  await vi.waitFor(() => expect(first.t('common:menu.home')).toBe('Home'))
  expect((await visit()).t('common:menu.home')).toBe('Home')
  expect(requestedLanguages()).toEqual(['en'])
  vi.useFakeTimers({ now: Date.now() + 7 * 24 * 60 * 60 * 1000, toFake: ['Date'] })
  await visit()
  vi.useRealTimers()
  expect(requestedLanguages()).toEqual(['en', 'en'])
})

it("placeholder texts, which the server sends with status 203, aren't cached", async () => {
  request.mockImplementation(async () => Response.json({ 'menu.home': 'Home' }, { status: 203 }))
  for (let visits = 0; visits < 2; visits++) {
    const { t } = await visit()
    await vi.waitFor(() => expect(t('common:menu.home')).toBe('Home'))
  }
  expect(requestedLanguages()).toEqual(['en', 'en'])
})

it("when the translations can't be loaded, each text shows its English default, or else its key", async () => {
  request.mockRejectedValue(new Error('offline'))
  const { t } = await visit()
  await vi.waitFor(() => expect([t('common:menu.home'), t('common:a', 'A')]).toEqual(['menu.home', 'A']))
})

it('saves the chosen language, and requests its texts with the language code that the server uses', async () => {
  const i18next = await visit()
  for (const locale of ['nn-NO', 'sr-Latn-RS', 'pt-BR']) await i18next.changeLanguage(locale)
  expect(requestedLanguages()).toEqual(['en', 'no', 'sr', 'pt-BR'])
  expect([localStorage.getItem('language'), document.cookie]).toEqual(['pt-BR', expect.stringContaining('language=pt-BR')])
  await i18next.changeLanguage('ar-eg')
  expect([document.documentElement.lang, document.documentElement.dir]).toEqual(['ar-eg', 'rtl'])
})
