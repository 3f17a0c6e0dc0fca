import type { CSSProperties } from 'react'

/** The colours and fonts of an editor, as CSS values. */
export type EditorTheme = {
  text: string
  textSecondary: string
  placeholder: string
  cursor: string
  fontFamily: string
  zIndex: number
  toolbarBackground: string
  toolbarInput: string
  toolbarItem: string
  toolbarHoverBackground: string
  blockToolbarBackground: string
  blockToolbarDivider: string
}

export const light: EditorTheme = {
  text: 'var(--ink)',
  textSecondary: 'var(--ink-soft)',
  placeholder: 'var(--ink-faint)',
  cursor: 'var(--primary)',
  fontFamily: 'var(--font)',
  zIndex: 100,
  toolbarBackground: 'var(--surface)',
  toolbarInput: 'var(--field)',
  toolbarItem: 'var(--ink-soft)',
  toolbarHoverBackground: 'var(--hover)',
  blockToolbarBackground: 'var(--surface)',
  blockToolbarDivider: 'var(--line)',
}

export const dark: EditorTheme = {
  ...light,
  text: '#eef1f5',
  textSecondary: '#aab4c0',
  placeholder: '#7d8896',
  toolbarBackground: '#252f3d',
  toolbarInput: '#1b2430',
  toolbarItem: '#c3cbd5',
  toolbarHoverBackground: 'rgb(255 255 255 / 8%)',
  blockToolbarBackground: '#252f3d',
  blockToolbarDivider: '#3a4656',
}

/** Passes a theme to the style sheets as CSS variables. */
export function themeVariables(theme: EditorTheme): CSSProperties {
  const variables = Object.entries(theme).map(([name, value]) => [
    `--editor-${name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`,
    value,
  ])
  return Object.fromEntries(variables)
}
