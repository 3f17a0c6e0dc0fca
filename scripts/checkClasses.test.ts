import { expect, it } from 'vitest'
// @ts-expect-error: a plain script
import { checkClasses } from './checkClasses.mjs'

const KIT = '.button { color: red } .open > .icon, .icon:hover { color: blue }'

it.each([
  ['.button { color: blue }', '.button is styled in several style sheets: kit.css:1, screen.css:1. Rename one of the classes.'],
  [
    '@media print { @layer kit { main .button span { margin: 0 } } }',
    '.button is styled in several style sheets: kit.css:1, screen.css:1. Rename one of the classes.',
  ],
  [
    ':is(.screen, .button) > p { margin: 0 }',
    '.button is styled in several style sheets: kit.css:1, screen.css:1. Rename one of the classes.',
  ],
  ['.screen.button { margin: 0 }', 'screen.css:1 styles an element by .button, which belongs to kit.css:1. Give it another class.'],
  ['.screen { & > p { &.button { margin: 0 } } }', undefined],
  ['.screen {\n &.button { margin: 0 } }', 'screen.css:2 styles an element by .button, which belongs to kit.css:1. Give it another class.'],
  ['.screen .button, .screen > :is(.button, .icon) { margin: 0 }', undefined],
  ['.screen { .button + & { margin: 0 } }', undefined],
  ['.button:has(> .screen) { margin: 0 }', undefined],
])('the style sheet %s gets the error: %s', (source, problem) => {
  expect(checkClasses({ 'kit.css': KIT, 'screen.css': source })).toEqual(problem ? [problem] : [])
})
