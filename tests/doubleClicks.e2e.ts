import { expect } from 'vitest'
import { browserTest, PHONE } from './browserTest'

/** Two quick clicks or taps, and their effects. "Open" and "Remove" put another button below the pointer. */
const CASES = [
  { targets: ['Like', 'Like'], effects: ['Like'] },
  { targets: ['I agree', 'I agree'], effects: ['ticked'] },
  { targets: ['Open', 'Open'], effects: ['Open'] },
  { targets: ['Remove Ada', 'Remove Ada'], effects: ['Remove Ada'] },
  { targets: ['+', '+'], effects: ['+', '+'] },
  { targets: ['Like', 'Share'], effects: ['Like', 'Share'] },
]

function showControls() {
  document.body.innerHTML = `<style>button, label { display: block; width: 120px; height: 20px }</style>
    <button>Like</button><button>Share</button><button data-repeatable>+</button><label><input type="checkbox">I agree</label>
    <button>Open</button><button>Remove Ada</button><button>Remove Ben</button>`
  const effects: string[] = []
  document.body.onchange = ({ target }) => effects.push((target as HTMLInputElement).checked ? 'ticked' : 'cleared')
  document.body.onclick = ({ target }) => {
    if (!(target instanceof HTMLButtonElement)) return
    effects.push(target.textContent)
    if (target.textContent === 'Open') target.textContent = 'Delete'
    if (target.textContent.startsWith('Remove')) target.remove()
  }
  return effects
}

browserTest.for(['mouse', 'touch'])('a double click by %s presses a control once, unless it is repeatable', async (device, { open }) => {
  const page = await open('/login', PHONE)
  for (const { targets, effects } of CASES) {
    const shown = await page.evaluateHandle(showControls)
    const boxes = await Promise.all(targets.map((name) => page.getByText(name, { exact: true }).boundingBox()))
    for (const [index, box] of boxes.entries()) {
      const [x, y] = [box!.x + 60, box!.y + 10]
      if (device === 'touch') {
        await page.touchscreen.tap(x, y)
        continue
      }
      const clickCount = targets[0] === targets[1] ? index + 1 : 1
      await page.mouse.move(x, y)
      await page.mouse.down({ clickCount })
      await page.mouse.up({ clickCount })
    }
    expect(await shown.jsonValue(), targets.join()).toEqual(effects)
  }
})
