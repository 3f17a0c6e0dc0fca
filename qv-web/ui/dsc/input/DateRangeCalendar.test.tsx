// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { DateRangeCalendar } from './DateRangeCalendar'
import type { DayRange } from './dayRange'

afterEach(cleanup)

let chosen: DayRange

function Event() {
  const [value, onChange] = useState({ startDay: '2027-03-02', endDay: '2027-03-04' })
  chosen = value
  return <DateRangeCalendar {...{ value, onChange }} max="2027-03-25" />
}

it('two clicks in any order select a range of dates, a third starts a new range, and the keyboard works too', async () => {
  render(<Event />)
  const pick = (day: number) => userEvent.click(screen.getByRole('button', { name: new RegExp(`March ${day}, 2027`) }))
  await pick(13)
  expect(chosen).toEqual({ startDay: '2027-03-13', endDay: '2027-03-13' })
  await pick(10)
  expect(chosen).toEqual({ startDay: '2027-03-10', endDay: '2027-03-13' })
  await pick(12)
  expect(chosen).toEqual({ startDay: '2027-03-12', endDay: '2027-03-12' })
  await userEvent.keyboard('{ArrowDown}{ArrowRight}{Enter}')
  expect(chosen).toEqual({ startDay: '2027-03-12', endDay: '2027-03-20' })
  await pick(26)
  expect(chosen.endDay).toBe('2027-03-20')
})
