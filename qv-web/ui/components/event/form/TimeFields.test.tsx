// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { DateRangeCalendar } from '../../../dsc/input/DateRangeCalendar'
import { getTimeDraft } from './eventDraft'
import { TimeFields } from './TimeFields'

afterEach(cleanup)

// The browser reports a date digit by digit.
test.each(['', '0002-03-15', '20270-03-15'])('the form stays open while its date is %j', (day) => {
  const days = { startDay: day, endDay: day }
  render(
    <TimeFields state={{ ...getTimeDraft(null), days }} onChange={vi.fn()}>
      <DateRangeCalendar value={days} onChange={vi.fn()} />
    </TimeFields>,
  )
  expect(screen.getByLabelText('Start time')).toBeTruthy()
})
