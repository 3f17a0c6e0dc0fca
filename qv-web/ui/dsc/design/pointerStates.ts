// Shows components as hovered, pressed or focused without a pointer: copies every CSS rule for these states, with a class in place of the
// pseudo-class.
const STATES = [
  [':hover', '.show-hovered'],
  [':active', '.show-pressed'],
  [':focus-visible', '.show-focused'],
]

const CONTROLS = 'a, button, input, select, textarea, [tabindex]'

function repeat(rules: CSSRuleList): string {
  return [...rules]
    .map((rule) => {
      if (rule instanceof CSSStyleRule) {
        return STATES.filter(([pseudo]) => rule.selectorText.includes(pseudo))
          .map(
            ([pseudo, replacement]) =>
              `${replacement} :is(${rule.selectorText.replaceAll(pseudo, '') || CONTROLS}) {${rule.style.cssText}}`,
          )
          .join('\n')
      }
      const content = rule instanceof CSSGroupingRule ? repeat(rule.cssRules) : ''
      return content && `${rule.cssText.slice(0, rule.cssText.indexOf('{'))} {${content}}`
    })
    .join('\n')
}

export function showPointerStates() {
  const sheet = new CSSStyleSheet()
  sheet.replaceSync([...document.styleSheets].map(({ cssRules }) => repeat(cssRules)).join('\n'))
  document.adoptedStyleSheets = [sheet]
}
