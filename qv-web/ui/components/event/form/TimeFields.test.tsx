// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'
import { DateRangeCalendar } from '../../../dsc/input/DateRangeCalendar'
import { getTimeDraft, type TimeDraft } from './eventDraft'
import { TimeFields } from './TimeFields'

afterEach(cleanup)

function Form(time: Partial<TimeDraft>) {
  const [state, setState] = useState({ ...getTimeDraft(null), ...time })
  return (
    <TimeFields state={state} onChange={setState}>
      <DateRangeCalendar value={state.days} onChange={(days) => setState({ ...state, days })} />
    </TimeFields>
  )
}

// The browser reports dates and times digit by digit.

test.each(['', '0002-03-15', '20270-03-15'])('the form stays open while its date is %j', (day) => {
  render(<Form days={{ startDay: day, endDay: day }} />)
  expect(screen.getByLabelText('Start time')).toBeTruthy()
})

test('deleting the start time and typing another one keeps the duration', () => {
  render(<Form startClock="19:00" endClock="21:30" />)
  for (const value of ['', '02:00', '20:00']) fireEvent.change(screen.getByLabelText('Start time'), { target: { value } })
  expect(screen.getByLabelText<HTMLInputElement>('End time').value).toBe('22:30')
})
