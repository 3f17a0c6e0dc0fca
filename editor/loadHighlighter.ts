type Highlighter = typeof import('./highlighter').default

let loading: Promise<Highlighter> | undefined

/** Loads the syntax highlighter when the first code block is shown. */
export const loadHighlighter = () => {
  loading ??= import('./highlighter').then((module) => module.default)
  return loading
}

export type { Highlighter }
