import type { PublicConfig } from 'qv-core/config/schema'

type Theme = NonNullable<PublicConfig['theme']>

const STYLE_VARIABLES: Record<keyof Theme, string> = {
  primaryColor: '--color-qv-primary',
  primaryAccent: '--color-qv-primary-accent',
  primaryHighlight: '--color-qv-primary-highlight',
  primaryShade: '--color-qv-primary-shade',
  thumbHighlight: '--color-qv-thumb-highlight',
  secondaryColor: '--color-qv-secondary',
  slideBackground: '--slidemenu-qv-background',
  emptyBackground: '--empty-qv-background',
  coffeeBackground: '--coffee-qv-background',
  docBackground: '--doc-qv-background',
}

/** Applies the site's colours and pictures. The style sheet has defaults for those that aren't set. */
export function applyTheme(theme: Theme = {}) {
  for (const [key, variable] of Object.entries(STYLE_VARIABLES)) {
    const value = theme[key as keyof Theme]
    if (value) document.documentElement.style.setProperty(variable, value)
  }
}
