export function startBrowser(): Promise<import('playwright-core').Browser>
