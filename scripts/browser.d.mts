/** The path of the browser, which is unpacked if necessary. */
export function browserFile(): Promise<string>
export function startBrowser(flags?: string[]): Promise<import('playwright-core').Browser>
