/** Where the browser lies; unpacks it when that hasn't happened yet. */
export function browserFile(): Promise<string>
export function startBrowser(): Promise<import('playwright-core').Browser>
