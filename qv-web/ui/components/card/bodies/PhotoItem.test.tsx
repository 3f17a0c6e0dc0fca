// @vitest-environment happy-dom
import { render } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { cardFixture } from '../cardFixture'
import { PhotoItem } from './PhotoItem'

test.each([
  ['River', 'River'],
  ['', 'Picture'],
])('screen readers announce a picture with the title "%s" as "%s"', (title, name) => {
  const card = cardFixture({ title, media: { thumb: '/river.jpg' } })
  const { getByRole } = render(<PhotoItem card={card} />, { wrapper: MemoryRouter })
  expect(getByRole('link', { name })).toBeTruthy()
})
