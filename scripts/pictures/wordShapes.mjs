import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import opentype from 'opentype.js'

// Converts text to outlines, because an SVG can't rely on an installed font.
const file = readFileSync(createRequire(import.meta.url).resolve('@fontsource/poppins/files/poppins-latin-600-normal.woff'))
const font = opentype.parse(file.buffer.slice(file.byteOffset, file.byteOffset + file.byteLength))

/** Whether the font contains all letters of the text. */
export const hasLetters = (text) => [...text].every((letter) => font.charToGlyphIndex(letter) > 0)

const spacing = { letterSpacing: -0.01 }

const COORDINATES = ['x1', 'y1', 'x2', 'y2', 'x', 'y']
const toText = (command) =>
  command.type +
  COORDINATES.filter((name) => name in command)
    .map((name) => +command[name].toFixed(1))
    .join(' ')

export function wordShape(text, { x = 0, y = 0, size, centred = false }) {
  const { x1, x2 } = font.getPath(text, 0, y, size, spacing).getBoundingBox()
  const path = font.getPath(text, centred ? x - (x1 + x2) / 2 : x, y, size, spacing)
  return { width: x2, d: path.commands.map(toText).join('') }
}
