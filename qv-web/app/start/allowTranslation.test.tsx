// @vitest-environment happy-dom
import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { allowTranslation } from './allowTranslation'

/** Replaces the page's text nodes as browsers do. */
async function translate(page: Element) {
  const walker = document.createTreeWalker(page, NodeFilter.SHOW_TEXT)
  const texts: Text[] = []
  while (walker.nextNode()) texts.push(walker.currentNode as Text)
  for (const text of texts) {
    const translation = document.createElement('font')
    translation.textContent = text.data.toUpperCase()
    text.replaceWith(translation)
  }
  // Let the mutation observer run.
  await Promise.resolve()
}

test('texts that the browser has translated can be changed, removed and preceded by others', async () => {
  allowTranslation()
  const page = (count: number) => (
    <p>
      {count > 1 && <b>now </b>}
      {count} people
      {count < 2 && ' and you'}
    </p>
  )
  const { container, rerender } = render(page(1))
  await translate(container)
  expect(container.textContent).toBe('1 PEOPLE AND YOU')
  rerender(page(2))
  await Promise.resolve()
  expect(container.textContent).toBe('now 2 PEOPLE')
  await translate(container)
  rerender(page(1))
  await Promise.resolve()
  expect(container.textContent).toBe('1 PEOPLE and you')
})
