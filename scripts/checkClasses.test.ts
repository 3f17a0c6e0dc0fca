import { expect, it } from 'vitest'
// @ts-expect-error: a plain script
import { checkClasses } from './checkClasses.mjs'

const KIT = '.button { color: red } .open > .icon, .icon:hover { color: blue }'

it.each([
  ['.button { color: blue }', '.button has several style sheets: kit.css:1, screen.css:1'],
  ['@media print { @layer kit { main .button span { margin: 0 } } }', '.button has several style sheets: kit.css:1, screen.css:1'],
  [':is(.screen, .button) > p { margin: 0 }', '.button has several style sheets: kit.css:1, screen.css:1'],
  ['.screen.button { margin: 0 }', '.button stands on an element of screen.css:1, and belongs to kit.css:1'],
  ['.screen { & > p { &.button { margin: 0 } } }', undefined],
  ['.screen {\n &.button { margin: 0 } }', '.button stands on an element of screen.css:2, and belongs to kit.css:1'],
  ['.screen .button, .screen > :is(.button, .icon) { margin: 0 }', undefined],
  ['.screen { .button + & { margin: 0 } }', undefined],
  ['.button:has(> .screen) { margin: 0 }', undefined],
])('%s', (source, problem) => {
  expect(checkClasses({ 'kit.css': KIT, 'screen.css': source })).toEqual(problem ? [problem] : [])
})
