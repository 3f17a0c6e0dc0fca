import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { baseUrl, browserTest, DESKTOP, holdRequests, logIn, type OpenAs, PHONE, publishPost, samplePerson, signUp } from './browserTest'

const pathOf = (page: Page) => page.url().replace(baseUrl, '')
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true }).waitFor()

/** Opens a page as a new, logged-in user. */
async function openAsNewUser(openAs: OpenAs, name: string, path: string, size = DESKTOP) {
  const page = await openAs(await signUp(name), path, size)
  await page.getByRole('link', { name: 'Messages' }).waitFor()
  return page
}

browserTest('a visitor is redirected to the login, and stays logged in afterwards', async ({ open }) => {
  const page = await open('/')
  await page.waitForURL('**/join')
  await page.goto(`${baseUrl}/home?tab=2`)
  await page.waitForURL('**/login?returnTo=/home%3Ftab=2')

  await logIn(page, await signUp('Anna Meyer'))
  await page.goto(baseUrl)
  await page.waitForURL('**/home')
  await page.reload()
  await heading(page, 'Newsfeed')
  await page.locator('#profile-image-button').click()
  await page.getByText('Anna Meyer').waitFor()
})

browserTest('going back and forward in the browser opens ten visited pages in the right order', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Ben Carter', '/home')
  const menu = page.getByRole('dialog', { name: 'Main menu' })
  for (const entry of ['Notifications', 'Events', 'Connections', 'Bookmarks']) {
    await page.getByRole('button', { name: 'Main menu', exact: true }).click()
    await menu.getByRole('link', { name: entry }).click()
    await page.getByRole('link', { name: 'Messages' }).click()
    await heading(page, 'Messages')
  }
  await page.getByRole('link', { name: 'Home', exact: true }).click()

  const paths = [
    '/messages',
    '/u/?tab=bookmarks',
    '/messages',
    '/u/?tab=connections',
    '/messages',
    '/events',
    '/messages',
    '/notifications',
    '/home',
  ]
  for (const path of paths) {
    await page.goBack()
    await expect.poll(() => pathOf(page)).toBe(path)
  }
  for (const path of [...paths.slice(0, -1).reverse(), '/home']) {
    await page.goForward()
    await expect.poll(() => pathOf(page)).toBe(path)
  }
})

browserTest('all menu entries open the right page by mouse, touch and keyboard', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Cleo Adams', '/home')
  await page.getByRole('button', { name: 'Main menu', exact: true }).focus()
  await page.keyboard.press('Enter')
  await page.getByRole('dialog', { name: 'Main menu' }).getByRole('link', { name: 'Events' }).focus()
  await page.keyboard.press('Enter')
  await heading(page, 'Events')

  await page.getByRole('button', { name: 'Main menu', exact: true }).click()
  await page.keyboard.press('Escape')
  await expect.poll(() => page.evaluate(() => document.activeElement?.getAttribute('aria-label'))).toBe('Main menu')

  const phone = await openAsNewUser(openAs, 'Dev Patel', '/home', PHONE)
  await phone.locator('#mobile-nav-hamburger-button').tap()
  await phone.getByRole('dialog', { name: 'Main menu' }).getByRole('link', { name: 'Bookmarks' }).tap()
  await heading(phone, 'Dev Patel')
  await phone.getByRole('link', { name: 'Messages' }).tap()
  await heading(phone, 'Messages')
})

/** Everything the browser stores for the site. */
const storedTexts = (page: Page) =>
  page.evaluate(async () => {
    const databases = await Promise.all(
      (await indexedDB.databases()).map(
        ({ name }) =>
          new Promise((resolve) => {
            const opening = indexedDB.open(name!)
            opening.onsuccess = () => {
              const [store] = opening.result.objectStoreNames
              const reading = opening.result.transaction(store).objectStore(store).getAll()
              reading.onsuccess = () => resolve(reading.result)
            }
          }),
      ),
    )
    const values = databases.flat()
    return JSON.stringify([{ ...localStorage }, await Promise.all(values.map((value) => (value instanceof Blob ? value.text() : value)))])
  })

browserTest.for([
  {
    path: 'the side menu',
    async logOut(page: Page) {
      await page.getByRole('button', { name: 'Main menu', exact: true }).click()
      await page.getByRole('dialog', { name: 'Main menu' }).getByRole('button', { name: 'Log out' }).click()
    },
  },
  {
    path: 'the profile menu',
    async logOut(page: Page) {
      await page.locator('#profile-image-button').click()
      await page.getByRole('button', { name: 'Log out' }).click()
    },
  },
])('logging out from $path deletes all data of the user', async ({ logOut }, { openAs }) => {
  const page = await openAsNewUser(openAs, 'Edda Holm', '/home')
  await expect.poll(() => storedTexts(page)).toContain('Edda Holm')
  await page.clock.install()
  await logOut(page)
  await page.waitForURL(`${baseUrl}/login`)
  await heading(page, 'Log in')
  // The cache is saved with a delay.
  await page.clock.runFor(1500)
  const texts = await storedTexts(page)
  expect(texts).not.toContain('Edda Holm')
  expect(texts).not.toContain('jwt')
  expect(await page.content()).not.toContain('Edda Holm')
})

browserTest('a logout in one window applies to all windows', async ({ openAs }) => {
  const first = await openAsNewUser(openAs, 'Finn Berg', '/home')
  const second = await first.context().newPage()
  await second.goto(`${baseUrl}/events`)
  await second.locator('#profile-image-button').waitFor()
  await first.locator('#profile-image-button').click()
  await first.getByRole('button', { name: 'Log out' }).click()
  await second.waitForURL('**/login?returnTo=/events')
  expect(await second.locator('#profile-image-button').count()).toBe(0)
})

browserTest('the layout adapts to the width of the window', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Hugo Lind', '/notifications')
  await page.locator('.notification-page-card').waitFor()
  const layout = async (width: number) => {
    await page.setViewportSize({ width, height: 800 })
    return page.evaluate(() => {
      const bar = document.querySelector('.secondary-navigation-bar')!.getBoundingClientRect()
      const borderRadius = getComputedStyle(document.querySelector('.notification-page-card')!).borderRadius
      return `${bar.top < 100 ? 'icons at the top' : 'icons at the bottom'}, ${borderRadius === '0px' ? 'cards to the edges' : 'cards with corners'}`
    })
  }
  expect(await layout(992)).toBe('icons at the top, cards with corners')
  expect(await layout(991)).toBe('icons at the bottom, cards with corners')
  expect(await layout(480)).toBe('icons at the bottom, cards with corners')
  expect(await layout(479)).toBe('icons at the bottom, cards to the edges')

  // The page avoids the phone's camera, even where the top bar is hidden.
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 47, bottom: 34 } })
  await page.getByRole('link', { name: 'Messages' }).click()
  const title = page.getByRole('heading', { name: 'Messages', exact: true })
  await expect.poll(async () => (await title.boundingBox())?.y).toBeGreaterThan(47)
})

browserTest('an error is reported and leaves the rest of the page usable', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Ida Moen', '/nowhere')
  await page.getByText('We could not find what you were looking for.').waitFor()
  await page.getByRole('link', { name: 'Go to the start page' }).click()
  await heading(page, 'Newsfeed')

  const broken = { contentType: 'text/javascript', body: "export default () => { throw new Error('broken') }" }
  await page.route('**/SlideMenuContent*.js', (route) => route.fulfill(broken))
  await page.getByRole('button', { name: 'Main menu', exact: true }).click()
  await page.getByText('This part of the page could not be shown.').waitFor()
  await page.getByRole('button', { name: 'Close', exact: true }).click()
  await page.getByRole('link', { name: 'Messages' }).click()
  await heading(page, 'Messages')

  await expect.poll(() => storedTexts(page)).toContain('Ida Moen')
  await page.route(/graphql|locales/, (route) => route.abort())
  await page.reload()
  await page.getByRole('link', { name: 'Home', exact: true }).click()
  await heading(page, 'Newsfeed')
})

browserTest('opening a screen whose code was replaced by an update reloads the page', async ({ openAs }) => {
  const author = await signUp('Ove Lind')
  const { url } = await publishPost(author, { title: 'Frost tonight' })
  const page = await openAs(author)
  const openers = [
    () => page.getByRole('button', { name: 'Search' }).first().click(),
    () => page.getByRole('button', { name: 'Comments' }).first().click(),
    async () => {
      await page.getByRole('article').getByRole('button', { name: 'Share' }).click()
      await page.getByRole('menuitem', { name: 'Share in messages' }).click()
    },
  ]
  let isOutdated = false
  await page.route('**/build/*.js', (route) => (isOutdated ? route.fulfill({ status: 404 }) : route.continue()))
  page.on('request', (request) => {
    if (request.isNavigationRequest()) isOutdated = false
  })
  for (const openScreen of openers) {
    await page.goto(`${baseUrl}/c/${url}`)
    await page.getByRole('heading', { name: 'Frost tonight' }).first().waitFor()
    await page.evaluate(() => sessionStorage.removeItem('reloaded'))
    isOutdated = true
    await Promise.all([page.waitForEvent('load'), openScreen()])
    await page.getByRole('heading', { name: 'Frost tonight' }).first().waitFor()
  }

  await page.evaluate(() => localStorage.clear())
  await page.goto(`${baseUrl}/login?mode=email`)
  await page.getByLabel('Email').waitFor()
  isOutdated = true
  await page.getByLabel('Email').fill(author.email)
  await page.getByLabel('Password').fill(author.password)
  await page.getByLabel('Password').press('Enter')
  await page.waitForURL('**/home')
})

browserTest('a page that was opened offline loads when the connection is back', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Iris Vale', '/notifications')
  await page.context().setOffline(true)
  await page.getByRole('link', { name: 'Notification settings' }).click()
  await page.getByRole('alert').getByText('You are offline').waitFor()
  // Requests can still fail right after the device has gone online.
  await page.route(`${baseUrl}/`, (route) => route.abort(), { times: 2 })
  await page.context().setOffline(false)
  await page.getByRole('checkbox', { name: 'Groups: Push' }).waitFor()
})

browserTest('a page whose code could not be loaded offers to load it again', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Ivo Tamm', '/home')
  await page.route('**/build/*.js', (route) => route.abort())
  await page.reload()
  await page.unroute('**/build/*.js')
  // Don't wait until the link appears.
  await page.evaluate(() => {
    for (const each of document.getAnimations()) each.finish()
  })
  await page.getByRole('link', { name: 'Load the page again' }).click()
  await heading(page, 'Newsfeed')
})

browserTest('a skip link leads to the menu, and Escape closes what was opened with the keyboard', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Kai Lund', '/home')
  await heading(page, 'Newsfeed')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Enter')
  await page.keyboard.press('Tab')
  expect(await page.evaluate(() => document.activeElement!.closest('nav') !== null)).toBe(true)

  const isOpen = page.locator(':focus[aria-expanded=true]')
  for (const name of ['Notifications', 'Profile']) {
    await page.getByRole('button', { name }).focus()
    await page.keyboard.press('Enter')
    await isOpen.waitFor()
    await page.keyboard.press('Escape')
    await isOpen.waitFor({ state: 'detached' })
    expect(await page.evaluate(() => document.activeElement!.ariaLabel)).toContain(name)
  }
  await page.getByText('Share Something').click()
  await page.locator('.new-post-editor [contenteditable=true]:focus').waitFor()
  await page.keyboard.press('Escape')
  await page.locator('.new-post-editor').waitFor({ state: 'detached' })
})

browserTest('elements focused with the Tab key are not covered by a sticky bar', async ({ openAs }) => {
  const author = await signUp('Nils Aker')
  for (const title of ['One', 'Two', 'Three', 'Four', 'Five', 'Six']) await publishPost(author, { title, body: 'A few words.' })
  const page = await openAs(author, '/u/', { width: 800, height: 600 })
  await heading(page, 'Six')
  const hidden: string[] = []
  for (const key of [...Array(40).fill('Tab'), ...Array(40).fill('Shift+Tab')]) {
    await page.keyboard.press(key)
    const name = await page.evaluate(async () => {
      // Wait until the page has scrolled to the focused element.
      await new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)))
      const focused = document.activeElement!
      const { x, y, width, height } = focused.getBoundingClientRect()
      const bar = document.elementFromPoint(x + width / 2, y + height / 2)?.closest('header, nav')
      return bar?.contains(focused) === false && (focused.ariaLabel || focused.textContent)
    })
    if (name) hidden.push(name)
  }
  expect(hidden).toEqual([])
})

browserTest('while the profile editor is loading, the page stays visible and the editor can be closed', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Lea Brandt', '/u/')
  const edit = page.getByRole('button', { name: 'Edit profile' })
  const code = '**/DarkUpdateProfile*.js'
  await page.route(code, () => undefined)
  for (const leave of [() => page.keyboard.press('Escape'), () => page.goBack()]) {
    await edit.click()
    await page.getByRole('dialog', { name: 'Edit profile' }).waitFor({ state: 'attached' })
    const hidesThePage = await page.locator('#modal-mid-root *').evaluateAll((layers) =>
      layers.some((layer) => {
        const { width, height } = layer.getBoundingClientRect()
        return width >= innerWidth && height >= innerHeight && getComputedStyle(layer).backgroundColor.startsWith('rgb(')
      }),
    )
    expect(hidesThePage).toBe(false)
    await leave()
    await page.locator('button:focus', { hasText: 'Edit profile' }).waitFor()
  }
})

browserTest('an idle page causes no layout work', async ({ open }) => {
  const page = await open('/join', PHONE)
  await logIn(page, samplePerson('Alma Moreau'))
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable')
  const count = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return metrics.filter(({ name }) => ['LayoutCount', 'RecalcStyleCount'].includes(name)).reduce((sum, { value }) => sum + value, 0)
  }
  for (const path of ['/home', '/messages', '/discover']) {
    await page.goto(baseUrl + path)
    await page.locator('main .avatar').nth(2).waitFor()
    // Content that is still loading may cause layout work. Wait for a whole second without any.
    await expect
      .poll(async () => {
        const before = await count()
        await page.waitForTimeout(1000)
        return (await count()) - before
      })
      .toBe(0)
  }
})

browserTest('on the home page, new posts keep their place when the other sections load', async ({ openAs }) => {
  // A page that sends no queries.
  const page = await openAs(samplePerson('Kofi Amoah'), '/outbox', PHONE)
  const release = await holdRequests(page, '**/graphql', '"GetRandomEngagementCardSampling"')
  await page.goto(`${baseUrl}/home`)
  const news = page.locator('.home-feed > section > div')
  await news.first().waitFor()
  const count = await news.count()
  release()
  await page.locator('.home-feed > .skeleton-list').waitFor({ state: 'detached' })
  expect(await news.count()).toBe(count)
})

browserTest('the focus moves to the next page, the next step or the first error', async ({ open }) => {
  const page = await open('/join')
  const press = (role: 'button' | 'link', name: string) => page.locator('main').getByRole(role, { name }).press('Enter')
  const expectFocus = (target: string) => expect.poll(() => page.locator(':focus').first().ariaSnapshot()).toContain(target)

  await press('button', 'Next')
  await expectFocus('textbox "Group code"')
  await press('link', 'Sign up without one')
  await expectFocus('heading "Create your account"')
  await press('button', 'Sign up with your email')
  await press('button', 'Next')
  await expectFocus('textbox "Email"')

  await page.getByLabel('Email').fill(`keys-${process.pid}@example.org`)
  await page.getByLabel('Password', { exact: true }).fill('Kingfisher-9')
  await page.getByLabel('Repeat password').fill('Kingfisher-9')
  // The button is enabled again once the email address has been checked.
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByText(/^2 of/).waitFor()
  await expectFocus('heading "Create your account"')
})

browserTest('content that failed to load can be loaded again', async ({ openAs }) => {
  const page = await openAsNewUser(openAs, 'Jon Moe', '/home')
  await heading(page, 'Newsfeed')
  await page.route('**/graphql', (route) => route.abort())
  await page.getByRole('button', { name: 'Notifications' }).click()
  await page.getByRole('link', { name: 'See all' }).click()
  await page.getByRole('main').getByText('This could not be loaded').waitFor()
  await page.unroute('**/graphql')
  await page.getByRole('main').getByRole('button', { name: 'Try again' }).click()
  await page.getByRole('main').getByText('Nothing new').waitFor()
})

browserTest('the client opens offline from its cache', async ({ open }) => {
  const page = await open('/nowhere')
  const message = page.getByText('We could not find what you were looking for.')
  await message.waitFor()
  // The client removes a service worker that its deployment doesn't use, so register it from a page of the server.
  await page.goto(`${baseUrl}/outbox`)
  await page.evaluate(async () => {
    const isInCharge = new Promise((resolve) => navigator.serviceWorker.addEventListener('controllerchange', resolve))
    await navigator.serviceWorker.register('/offline-worker.js')
    await isInCharge
  })
  await page.context().setOffline(true)
  await page.goto(`${baseUrl}/nowhere`)
  await message.waitFor()
})

test('other sites can embed library pages only', async () => {
  const canBeEmbedded = async (path: string) => {
    const { headers } = await fetch(baseUrl + path, { headers: { 'Sec-Fetch-Site': 'cross-site' } })
    return !headers.get('Content-Security-Policy')?.includes("frame-ancestors 'self'")
  }
  expect(await Promise.all(['/login', '/library/river', '/embed/river', '/outbox'].map(canBeEmbedded))).toEqual([false, true, true, false])
})

browserTest('injected markup cannot run scripts', async ({ open }) => {
  const page = await open('/login')
  const executed = await page.evaluate(async () => {
    const marks: string[] = []
    Object.assign(window, { leave: (mark: string) => marks.push(mark) })
    let blocked = 0
    const areAllBlocked = new Promise<void>((resolve) =>
      document.addEventListener('securitypolicyviolation', () => {
        blocked += 1
        if (blocked === 3) resolve()
      }),
    )
    document.body.insertAdjacentHTML(
      'beforeend',
      '<img src="/none" onerror="leave(\'handler\')"><a id="trap" href="javascript:leave(\'link\')">x</a>',
    )
    document.getElementById('trap')!.click()
    document.body.append(Object.assign(document.createElement('script'), { textContent: "leave('script')" }))
    await areAllBlocked
    return marks
  })
  expect(executed).toEqual([])
})
