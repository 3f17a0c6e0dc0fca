type Highlighter = typeof import('./highlighter').default

let loading: Promise<Highlighter> | undefined

/** The code highlighter with its grammars, loaded when the first code is shown. */
export const loadHighlighter = () => {
  loading ??= import('./highlighter').then((module) => module.default)
  return loading
}

export type { Highlighter }
