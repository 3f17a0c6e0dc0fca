// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import type { CourseLevel } from '../../components/quest/courseLevels'
import { CourseCardLevelTasks } from './CourseCardLevelTasks'

Element.prototype.scrollIntoView = () => undefined

test('a completed course task is ticked, loses the tick if saving fails, and can be unticked without a request', () => {
  const level = { steps: ['Fold', 'Glue', 'Fly'].map((text) => ({ text })) } as unknown as CourseLevel
  const completeStep = vi.fn()
  const tasks = (step: number) => (
    <CourseCardLevelTasks {...{ level, completeStep }} state={{ __typename: 'UserCourseState', level: 1, step }} isComplete={false} />
  )
  const { rerender } = render(tasks(1))
  const ticks = () => screen.getAllByRole('button').map((task) => task.getAttribute('aria-pressed') === 'true')
  const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

  press('Glue')
  expect(completeStep.mock.calls).toEqual([[1]])
  rerender(tasks(2))
  expect(ticks()).toEqual([true, true, false])
  rerender(tasks(1))
  expect(ticks()).toEqual([true, false, false])

  press('Fold')
  expect(ticks()).toEqual([false, false, false])
  press('Fold')
  expect(ticks()).toEqual([true, false, false])
  expect(completeStep).toHaveBeenCalledTimes(1)
})
