import type { Browser, CDPSession, Page } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { startBrowser } from '../scripts/browser.mjs'
import { baseUrl, browserTest, logIn, type OpenAs, PICTURE, signUp } from './browserTest'
import { COPIED, SNIPPETS } from './clipboard'

// The demo page shows the editor next to the stored text and its rendered version.
let server: ViteDevServer
let browser: Browser
let page: Page
let keyboard: Page['keyboard']
let input: CDPSession
const errors: string[] = []

beforeAll(async () => {
  server = await createServer({ logLevel: 'error', server: { port: 0, host: '127.0.0.1', hmr: false } })
  await server.listen()
  browser = await startBrowser()
  page = await browser.newPage()
  page.on('pageerror', (error) => errors.push(error.message))
  keyboard = page.keyboard
  input = await page.context().newCDPSession(page)
  await page.goto(`${server.resolvedUrls!.local[0]}qv-web/ui/dsc/design/index.html`)
  await editor().waitFor()
}, 120_000)

afterAll(async () => {
  await browser?.close()
  await server?.close()
  expect(errors).toEqual([])
})

beforeEach(() => open(''))

const editor = () => page.locator('#writing .ProseMirror').first()
const stored = () => page.getByLabel('What is stored').inputValue()

async function open(text: string) {
  await page.getByLabel('What is stored').fill(text)
  await page.getByText('Open in the editor').click()
  await editor().focus()
}

/** Pastes content as another program would put it on the clipboard. */
const paste = (types: Record<string, string>) =>
  editor().evaluate((element, types) => {
    const clipboardData = new DataTransfer()
    for (const [type, data] of Object.entries(types)) clipboardData.setData(type, data)
    // Tells the editor where the cursor is. The browser's own event may still be waiting.
    document.dispatchEvent(new Event('selectionchange'))
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  }, types)

test('typed text is the same after saving and reopening', async () => {
  const lines = ['# Title', '- one', '\t[ ] two', '', '', '> quote', '1. first', '', '', '```if (a) {', '  "```"', '}']
  for (const line of lines) {
    if (line.startsWith('\t')) await keyboard.press('Tab')
    await keyboard.type(line.trim())
    await keyboard.press('Enter')
  }
  const text = await stored()
  expect(text).toContain('# Title\n\n* one\n  - [ ] two\n')
  expect(text).toContain('> quote\n>\n> 1. first\n')
  expect(text).toContain('````javascript\nif (a) {\n"```"\n}\n')

  await open(text)
  await keyboard.type('My ')
  expect(await stored()).toBe(text.replace('Title', 'My Title'))
})

test('the link panel appears at the cursor without scrolling a long text', async () => {
  await open('One more line\n\n'.repeat(80))
  await editor().locator('p').last().click()
  const top = () => editor().evaluate((element) => element.getBoundingClientRect().top)
  const before = await top()
  await keyboard.press('ControlOrMeta+k')
  const urlField = page.getByPlaceholder(/link…|doc…/).first()
  await urlField.waitFor()
  await expect.poll(() => page.locator('.editor-link-panel').evaluate((panel) => getComputedStyle(panel).opacity)).toBe('1')
  expect(Math.abs((await top()) - before)).toBeLessThan(80)
  await keyboard.press('Escape')
})

test.each([
  ['**bold** *a* _b_ ~gone~ ~~too~~ ==seen== `code`', '**bold** *a* *b* ~~gone~~ ~~too~~ ==seen== `code`'],
  ['so __b__.\nc', 'so __b__.\n\nc'],
  ['(*a*) and __b__, so', '(*a*) and __b__, so'],
  ['~5 to ~10 km', '\\~5 to \\~10 km'],
  ['x==1 && y==2', 'x==1 && y==2'],
  ['2*3*4', '2\\*3\\*4'],
  ['__init__.py', '\\_\\_init\\_\\_.py'],
  ['array[0](x)', 'array\\[0\\](x)'],
  ['a.org/~ann/ and a.org/~bob/', 'a.org/\\~ann/ and a.org/\\~bob/'],
  ['`say "hi" -> ...` "yes" -> ...', '`say "hi" -> ...` “yes” → …'],
])('typing %j is stored as %j', async (typed, expected) => {
  await keyboard.type(typed)
  expect(await stored()).toBe(expected)
})

test('a typed URL is saved when the user clicks elsewhere', async () => {
  await keyboard.type('plan')
  await keyboard.press('Shift+Home')
  await keyboard.press('ControlOrMeta+k')
  await page.locator('.editor-link-panel input:focus').waitFor()
  await keyboard.type('town.org/plan')
  await page.getByRole('heading').first().click()
  expect(await stored()).toBe('[plan](https://town.org/plan)')
})

test('an emptied URL is removed when the user clicks elsewhere', async () => {
  await open('[plan](https://town.org/plan)')
  await editor().getByText('plan').click()
  await page.locator('.editor-link-panel input').fill('')
  await page.getByRole('heading').first().click()
  expect(await stored()).toBe('plan')
})

test('a pasted URL can be corrected in the text or replaced by another one or its title', async () => {
  await paste({ 'text/plain': 'https://a.org/plan/edit' })
  for (const _letter of 'edit') await keyboard.press('Backspace')
  await keyboard.type('view')
  expect(await stored()).toBe('https://a.org/plan/view')
  await keyboard.press('ControlOrMeta+a')
  await paste({ 'text/plain': 'https://a.org/plan' })
  expect(await stored()).toBe('<https://a.org/plan>')
  await keyboard.press('ControlOrMeta+a')
  await paste({ 'text/plain': '[how we plan](https://a.org/plan)' })
  expect(await stored()).toBe('[how we plan](https://a.org/plan)')
})

test('what the keyboard of a phone deletes from a URL stays deleted', async () => {
  await open('<https://a.org/?key=7>')
  await keyboard.press('End')
  await input.send('Input.imeSetComposition', { text: 'ke', selectionStart: 2, selectionEnd: 2, replacementStart: 15, replacementEnd: 20 })
  await input.send('Input.insertText', { text: 'ke' })
  expect(await stored()).toBe('https://a.org/?ke')
})

test('a URL is applied to the whole selection', async () => {
  await open('plan\n\n* more')
  await keyboard.press('ControlOrMeta+a')
  await keyboard.press('ControlOrMeta+k')
  await page.locator('.editor-link-panel input:focus').waitFor()
  await keyboard.type('town.org')
  await keyboard.press('Enter')
  expect(await stored()).toBe('[plan](https://town.org)\n\n* [more](https://town.org)\n\n\n')
})

test('the text does not move when the cursor enters a link or code', async () => {
  await open('plain\n\n[to the plan](https://town.org)\n\n```\ncode\n```')
  const top = () =>
    editor().evaluate((element) => element.getBoundingClientRect().top - element.closest('.richtext-editor')!.getBoundingClientRect().top)
  const before = await top()
  await editor().getByText('to the plan').click()
  await page.locator('.editor-link-panel').waitFor()
  expect(await top()).toBe(before)
  await editor().getByText('code', { exact: true }).click()
  await page.locator('.editor-link-panel').waitFor({ state: 'detached' })
  expect(await top()).toBe(before)
})

test.each([
  ['- ', '\\-'],
  ['1. ', '1\\.'],
  ['```', '\\`\\`\\`'],
  [':::', '\\:::'],
  ['a ->', 'a ->'],
])('Backspace reverts the automatic formatting of %j', async (typed, expected) => {
  await keyboard.type(typed)
  await keyboard.press('Backspace')
  expect(await stored()).toBe(expected)
})

const TABLE = '| a | b |\n|----|----|\n| c | d |'

test.each([
  [
    'Backspace below a table moves the cursor into it',
    `${TABLE}\n\nend`,
    ['ArrowDown', 'ArrowDown', 'Backspace'],
    `${TABLE.replace('d', 'dX')}\n\nend`,
  ],
  ['Delete above a table moves the cursor into it', `o\n\n${TABLE}`, ['ArrowRight', 'Delete'], `o\n\n${TABLE.replace('a', 'Xa')}\n\n\n`],
  ['Tab in the last cell adds a row', TABLE, ['Tab', 'Tab', 'Tab', 'Tab'], `${TABLE}\n| X |    |\n\n\n`],
  ['the arrow keys leave a code block at the start of the text', '```\ncode\n```', ['ArrowUp'], 'X\n\n```\ncode\n```\n\n\n'],
  ['Backspace turns a code block into text', '```\ncode\n```', ['Backspace'], 'Xcode\n\n\n'],
  ['the arrow keys enter a notice', 'o\n\n:::tip\na\n:::', ['ArrowRight', 'ArrowRight'], 'o\n\n\n:::tip\nXa\n:::\n\n\n'],
  ['a code block keeps text typed after Backspace has emptied it', '', [...'```a', 'Backspace'], '```javascript\nX\n```\n\n\n'],
])('%s', async (_name, text, keys, expected) => {
  await open(text)
  for (const key of keys) await keyboard.press(key)
  await keyboard.type('X')
  expect(await stored()).toBe(expected)
})

test('a table can be inserted, extended and aligned', async () => {
  const menu = page.locator('.wysiwyg-menu-toolbar').first()
  await menu.getByRole('button', { name: 'Table' }).click()
  await keyboard.type('a')
  await page.locator('.grip-column').first().dispatchEvent('mousedown')
  await menu.getByRole('button', { name: 'Insert column after' }).click()
  await keyboard.type('b')
  await page.locator('.grip-column').nth(1).dispatchEvent('mousedown')
  await menu.getByRole('button', { name: 'Align right' }).click()
  expect(await menu.getByRole('button', { name: 'Align right' }).getAttribute('aria-pressed')).toBe('true')
  await page.locator('.grip-row').first().dispatchEvent('mousedown')
  await menu.getByRole('button', { name: 'Insert row after' }).click()
  await keyboard.type('c')
  expect(await stored()).toMatch(/^\| a \| b \| {4}\| {4}\|\n\|-+\|-+:\|-+\|-+\|\n\| c \|/)
})

test('code is highlighted in its language, also after the language was changed', async () => {
  await open('```javascript\nconst a = 1\n```\n\nend')
  await editor().locator('.hljs-keyword').waitFor()
  await editor().getByText('end').click()
  await editor().getByLabel('Language').selectOption('')
  await editor().locator('.hljs-keyword').waitFor({ state: 'detached' })
})

test('typing after a click on the bar above a code block goes into the block', async () => {
  await open('```\ncode\n```')
  await editor().locator('.code-block-controls').click()
  await keyboard.type('X')
  expect(await stored()).toBe('```\nXcode\n```\n\n\n')
})

test('typing in a to-do list continues after a detour to another field', async () => {
  await open('- [ ] one')
  await keyboard.type('A')
  await page.getByLabel('What is stored').focus()
  await editor().focus()
  await keyboard.type('B')
  expect(await stored()).toBe('- [ ] ABone\n\n\n')
})

test.each(['- ', '```', ':::'])('%j alone counts as an empty text', async (typed) => {
  await keyboard.type(typed)
  expect(await stored()).toBe('')
})

test('headings can be chosen with the keyboard', async () => {
  await keyboard.type('Title')
  await page.locator('.heading-button').first().focus()
  for (const key of ['Enter', 'ArrowRight', 'Enter']) await keyboard.press(key)
  await keyboard.type('!')
  expect(await stored()).toBe('## Title!')
})

test('Escape closes a menu that was opened with the mouse', async () => {
  await keyboard.type('Title')
  await page.locator('.heading-button').first().click()
  await keyboard.press('Escape')
  await page.locator('.editor-menubar-dropdown').waitFor({ state: 'detached' })
  await keyboard.type('!')
  expect(await stored()).toBe('Title!')
})

describe('mentions', () => {
  test('a person can be chosen with the keyboard', async () => {
    await keyboard.type('Hi @an')
    await page.getByRole('option', { name: 'Joanne Smit' }).waitFor()
    await keyboard.press('ArrowDown')
    const activeOption = page.locator(`[id="${await editor().getAttribute('aria-activedescendant')}"]`)
    expect(await activeOption.textContent()).toContain('Joanne Smit')
    await keyboard.press('Enter')
    await keyboard.type('and all')
    expect(await stored()).toBe('Hi [@Joanne Smit](qv:userMention:Joanne%20Smit)\u00a0and all')
  })

  test('another person can be chosen in place of a stored mention', async () => {
    await open('Hi [@Ann](qv:userMention:7)')
    for (const key of ['End', 'Backspace', 'Backspace', 'Backspace']) await keyboard.press(key)
    await keyboard.type('jo')
    await page.getByRole('option', { name: 'Joanne Smit' }).waitFor()
    expect(await stored()).toBe('Hi @jo')
  })

  test('an "@" without a matching person does not intercept keys', async () => {
    await keyboard.type('meet @ 5pm')
    await keyboard.press('Enter')
    await keyboard.type('next')
    expect(await stored()).toBe('meet @ 5pm\n\nnext')
  })
})

test.each([
  ['a file path', { 'text/plain': 'C:\\new\\notes' }, 'C:\\\\new\\\\notes'],
  ['a comparison', { 'text/plain': 'x==1 && y==2' }, 'x==1 && y==2'],
  ['a script', { 'text/plain': 'javascript:alert(1)' }, 'javascript:alert(1)'],
  ['a note with a colon', { 'text/plain': 'Note: buy milk' }, 'Note: buy milk'],
  ['a URL', { 'text/plain': 'https://a.org/b_c' }, '<https://a.org/b_c>'],
  [
    'terminal output',
    { 'text/plain': 'total 2\n-rw-r--r-- a*b*c\n__init__.py\n' },
    'total 2 \\n -rw-r--r-- a\\*b\\*c \\n \\_\\_init\\_\\_.py',
  ],
  ['Markdown', { 'text/plain': '## a\n\n- b' }, '## a\n\n* b\n\n\n'],
  ['lines from a Windows program', { 'text/plain': 'Mill Lane 1\r\nMillford\r\n\r\nRing twice' }, 'Mill Lane 1 \\n Millford\n\nRing twice'],
  ['dates and a list', { 'text/plain': '31. May\n1. June\n\n```\n7. a' }, '31\\. May \\n 1. June\n\n```\n7. a\n```\n\n\n'],
  [
    'steps with notes, and dates',
    { 'text/plain': '1. a\n   - b*c*d\n2. e\n\nWe meet\n31. May\n1. June\n\n  - 12. June\n  - 14. June\n12. July\n14. July' },
    '1. a\n   * b\\*c\\*d\n2. e\n\nWe meet \\n 31. May \\n 1. June\n\n* 12\\. June\n* 14\\. June\n\n12\\. July \\n 14. July',
  ],
  ['steps with numbered code', { 'text/plain': '1. a\n\n```\n1. b\n2. c\n```\n\n2. d' }, '1. a\n\n```\n1. b\n2. c\n```\n\n2. d\n\n\n'],
  [
    'cells of a spreadsheet',
    {
      'text/plain': 'a\tb',
      'text/html': '<table><tr><td>a</td><td>b</td></tr><tr><td><b>c</b></td><td style="text-align:right">d|e</td></tr></table>',
    },
    '| a | b |\n|----|---:|\n| **c** | d\\|e |\n\n\n',
  ],
  [
    'a list from a word processor',
    {
      'text/plain': 'One',
      'text/html':
        '<p style="mso-list:l0 level1 lfo1"><span style="mso-list:Ignore">·</span>One</p><p style="mso-list:l0 level2 lfo1"><span style="mso-list:Ignore">o</span>Two</p><p class=MsoNormal>After<o:p></o:p></p>',
    },
    '* One\n  * Two\n\nAfter',
  ],
  [
    'part of a web page',
    {
      'text/plain': 'a',
      'text/html':
        '<h2>A <span>head</span></h2><p><a href="https://a.org">b</a> <a href="javascript:alert(1)">c</a><script>alert(1)</script></p>',
    },
    '## A head\n\n[b](https://a.org) c',
  ],
  [
    'superscripts, subscripts and footnotes',
    {
      'text/plain': 'a',
      'text/html':
        '<p>10<sup>−3</sup> m<span style="vertical-align:super">2</span> H<sub>2</sub>O, 4<sup>th</sup><a href="#_ftn1"><sup>1</sup></a></p>',
    },
    '10⁻³ m² H₂O, 4th¹',
  ],
])('pastes %s', async (_name, types, text) => {
  await paste(types)
  expect(await stored()).toBe(text)
})

test.each(COPIED)('pastes $name', async ({ plain, html, stored: expected }) => {
  await paste({ 'text/plain': plain, 'text/html': html })
  expect(await stored()).toBe(expected)
})

test('a picture from the menu is inserted before the current paragraph', async () => {
  await keyboard.type('One')
  await keyboard.press('Enter')
  await keyboard.type('Two')
  const chosen = { name: 'river.png', mimeType: 'image/png', buffer: PICTURE }
  await page.locator('#writing input[type=file]').first().setInputFiles(chosen)
  await expect.poll(stored).toMatch(/^One\n\n!\[\]\(\S+\)\n\nTwo$/)
})

test('pictures in pasted text are uploaded and keep their position', async () => {
  const picture = `data:image/png;base64,${PICTURE.toString('base64')}`
  const html = `<p>One</p><p><img src="${picture}"></p><p>Two <img src="file:///C:/a.png"><img src="${picture}"></p>`
  await paste({ 'text/plain': 'One Two', 'text/html': html })
  await expect.poll(stored).toMatch(/^One\n\n!\[\]\(\S+\)\n\nTwo ?!\[\]\(\S+\)$/)
})

test.each([
  ['pasted video', () => paste({ 'text/plain': 'https://youtu.be/abcdefghijk' }), /^\[https\S+\n\nso$/],
  ['horizontal line', () => keyboard.press('ControlOrMeta+_'), /^\n---\n\nso$/],
])('text typed after a %s goes below it', async (_name, insert, expected) => {
  await insert()
  await keyboard.type('so')
  expect(await stored()).toMatch(expected)
})

test.each(SNIPPETS)('$name is pasted into the middle of a sentence', async ({ plain, html, stored: expected }) => {
  await keyboard.type('We planted ')
  await paste({ 'text/plain': plain, 'text/html': html })
  await keyboard.type(' trees')
  expect(await stored()).toBe(expected)
})

/** Copies the selection and returns the content of the clipboard. */
const copy = () =>
  page.evaluate(() => {
    let copied = { plain: '', html: '' }
    const read = ({ clipboardData }: ClipboardEvent) => {
      copied = { plain: clipboardData!.getData('text/plain'), html: clipboardData!.getData('text/html') }
    }
    document.addEventListener('copy', read, { once: true })
    document.execCommand('copy')
    return copied
  })

test('plain text on the clipboard keeps line breaks and names', async () => {
  await open('# Day\n\nAsk [@Ann](qv:userMention:7) \\n or me\n\n* one\n  1. two\n\n| a | b |\n|----|----|\n| c | d |')
  await keyboard.press('ControlOrMeta+a')
  expect((await copy()).plain).toBe('Day\n\nAsk @Ann\nor me\n\n- one\n  1. two\n\na\tb\nc\td')
})

test('text copied from a rendered post keeps its mentions and checkboxes when pasted', async () => {
  const text = 'Ask [@Ann](qv:userMention:a%207)\n\n- [x] one\n- [ ] **two**\n\n\n'
  await open(text)
  const rendered = page.locator('#writing .rich-text').nth(1)
  await rendered.evaluate((element) => getSelection()!.selectAllChildren(element))
  const html = await rendered.evaluate(() => {
    const holder = document.createElement('div')
    holder.append(getSelection()!.getRangeAt(0).cloneContents())
    for (const link of holder.querySelectorAll('a')) link.setAttribute('href', link.href)
    return holder.innerHTML
  })
  await open('')
  await paste({ 'text/plain': 'Ask', 'text/html': html })
  expect(await stored()).toBe(text)
})

test('pasting a list into a cell does not break the table', async () => {
  await open('| a | b |\n|---|---|\n| c | d |')
  for (const key of ['ArrowDown', 'ArrowRight']) await keyboard.press(key)
  await paste({ 'text/plain': 'one\ntwo', 'text/html': '<ol><li>one</li><li>two</li></ol>' })
  expect(await stored()).toBe('| a | b |\n|----|----|\n| c1. one \\n 2. two | d |\n\n\n')
})

test('dropping a list into a cell does not break the table', async () => {
  await open('end\n\n| a | b |\n|---|---|\n| c | d |')
  await editor()
    .getByText('c', { exact: true })
    .evaluate((cell) => {
      cell.scrollIntoView()
      const { x, y } = cell.getBoundingClientRect()
      const dataTransfer = new DataTransfer()
      dataTransfer.setData('text/html', '<ol><li>one</li><li>two</li></ol>')
      cell.dispatchEvent(new DragEvent('drop', { dataTransfer, clientX: x + 1, clientY: y + 5, bubbles: true, cancelable: true }))
    })
  expect(await stored()).toBe('end\n\n| a | b |\n|----|----|\n| 1. one \\n 2. twoc | d |\n\n\n')
})

test('all changes can be undone and redone', async () => {
  await keyboard.type('- a **b** "c" ')
  await paste({ 'text/plain': '| a | b |\n|---|---|\n| c | d |' })
  const text = await stored()
  for (let step = 0; step < 30; step++) await keyboard.press('ControlOrMeta+z')
  expect(await stored()).toBe('')
  for (let step = 0; step < 30; step++) await keyboard.press('ControlOrMeta+y')
  expect(await stored()).toBe(text)
})

test('text can be entered with an input method', async () => {
  await input.send('Input.imeSetComposition', { text: 'にほんご', selectionStart: 4, selectionEnd: 4 })
  await input.send('Input.insertText', { text: '日本語' })
  await keyboard.type(' ')
  await input.send('Input.imeSetComposition', { text: 'مر', selectionStart: 2, selectionEnd: 2 })
  await input.send('Input.insertText', { text: 'مرحبا' })
  expect(await stored()).toBe('日本語 مرحبا')
})

test('stored text cannot run scripts or cover the page', async () => {
  const hostile = [
    '<script>window.hit = 1</script>',
    '<img src=x onerror="window.hit = 1">',
    '<svg onload="window.hit = 1"></svg>',
    '<a href="javascript:window.hit = 1">a</a> [b](javascript:window.hit=1) <javascript:window.hit=1>',
    '[qv:"><img src=x onerror=window.hit=1>:c:d]',
    '![e"onerror="window.hit=1](x)',
    ':::"onclick="window.hit=1\nf\n:::',
    '<div id="modal-root" class="popper-low" style="position: fixed; inset: 0">g</div>',
  ].join('\n\n')
  await open(hostile)
  const texts = page.locator('#writing .rich-text')
  for (const link of await texts.locator('a').all()) await link.dispatchEvent('click')
  // Wait until broken pictures have reported their error.
  await texts
    .locator('img')
    .evaluateAll((images: HTMLImageElement[]) =>
      Promise.all(
        images.map(
          (image) => image.complete || new Promise((resolve) => ['load', 'error'].map((type) => image.addEventListener(type, resolve))),
        ),
      ),
    )
  expect(await page.evaluate('window.hit')).toBeUndefined()
  expect(await texts.locator('script, svg, iframe, [onerror], [onclick], #modal-root, .popper-low, [style*=fixed]').count()).toBe(0)
  expect(await editor().textContent()).toContain('<script>window.hit = 1</script>')
})

browserTest('text typed while the editor is loading is kept', async ({ open }) => {
  const slowPage = await open('/join')
  await logIn(slowPage, await signUp('Ida Quick'))
  let finishLoading = () => {}
  const isLoaded = new Promise<void>((resolve) => {
    finishLoading = resolve
  })
  await slowPage.route('**/build/*.js', async (route) => {
    const response = await route.fetch()
    const isEditor = (await response.text()).includes('richtext-editor-container')
    if (isEditor) await isLoaded
    await route.fulfill({ response })
  })
  await slowPage.goto(`${baseUrl}/home`)
  await slowPage.locator('.postbox').first().click()
  await slowPage.locator('.composer textarea:focus').waitFor()
  await slowPage.keyboard.type('2*3*4 is [24]')
  await slowPage.keyboard.press('Enter')
  await slowPage.keyboard.type('so')
  await expect.poll(() => slowPage.locator('.composer').getByRole('button', { name: 'Post', exact: true }).first().isEnabled()).toBe(true)
  // On a slow device, React renders a while after each change.
  await slowPage.evaluate(() => {
    const { postMessage } = MessagePort.prototype
    MessagePort.prototype.postMessage = function (message: unknown) {
      setTimeout(() => postMessage.call(this, message), 200)
    }
  })
  finishLoading()
  const written = slowPage.locator('.composer .ProseMirror:focus p')
  let word = 'so'
  for (; (await written.count()) === 0; word += 'o') await slowPage.keyboard.type('o')
  await slowPage.keyboard.type(' it is')
  expect(await written.allTextContents()).toEqual(['2*3*4 is [24]', `${word} it is`])
})

browserTest('dropping a file does not navigate away from the page', async ({ open }) => {
  const login = await open('/login')
  await login.getByRole('textbox').first().waitFor()
  const isPrevented = await login.evaluate(() => {
    const dataTransfer = new DataTransfer()
    dataTransfer.items.add(new File(['a'], 'a.txt'))
    return !document.body.dispatchEvent(new DragEvent('drop', { dataTransfer, bubbles: true, cancelable: true }))
  })
  expect(isPrevented).toBe(true)
})

async function startPost(openAs: OpenAs) {
  const page = await openAs(await signUp('Ida Long'), '/home')
  await page.locator('.postbox').first().click()
  await page.locator('.composer .ProseMirror').click()
  return page
}

browserTest('clicking a line that is partly covered by a toolbar selects nothing', async ({ openAs }) => {
  const writing = await startPost(openAs)
  for (let line = 0; line < 30; line++) {
    await writing.keyboard.insertText('one more line')
    await writing.keyboard.press('Enter')
  }
  await writing.mouse.wheel(0, -200)
  const bar = (await writing.locator('.new-post-footer').boundingBox())!
  await writing.mouse.move(bar.x + 60, bar.y - 8)
  await writing.mouse.down()
  await writing.mouse.move(bar.x + 60, bar.y - 8)
  await writing.mouse.up()
  expect(await writing.evaluate(() => String(getSelection()))).toBe('')
})

browserTest('clicking a link while editing only places the cursor', async ({ openAs }) => {
  const writing = await startPost(openAs)
  await writing.keyboard.type('See [the events](/events) ')
  await writing.locator('.composer .ProseMirror a').click()
  await writing.keyboard.type('new ')
  expect(new URL(writing.url()).pathname).toContain('/home')
})
