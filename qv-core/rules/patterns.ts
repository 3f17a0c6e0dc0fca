/** A global pattern that is safe to share: `test` of a plain global RegExp continues after its previous match. */
export class FindPattern extends RegExp {
  test(text: string): boolean {
    this.lastIndex = 0
    const found = super.test(text)
    this.lastIndex = 0
    return found
  }
}

/** At least eight letters, digits or symbols, including a digit and a symbol. */
export const PASSWORD_REGEX = /^(?=.*\d)(?=.*[!-/:-@[\]-`{-~])[A-Za-z\d!-/:-@[\]-`{-~]{8,}$/

export const USERNAME_REGEX = /^[\w-]{3,75}$/
/** For validation while typing, when a name may still be too short. */
export const USERNAME_CHARS_REGEX = /^[\w-]{0,75}$/

export const ZIP_CODE_REGEX = /^\d{5}(?:[-\s]\d{4})?$/

export const EMAIL_FIND_REGEX: RegExp = new FindPattern(String.raw`[a-zA-Z\d+._-]{1,64}@[a-zA-Z\d._-]+\.[\w-]+`, 'g')

export const EMAIL_REGEX =
  /^(?:[^<>()[\]\\.,;:\s@"]+(?:\.[^<>()[\]\\.,;:\s@"]+)*|".+")@(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-zA-Z\d-]+\.)+[a-zA-Z]{2,})$/

/** Splits the link of a push notification into its parts. */
export const CUSTOM_LINK_TOKEN_REGEX: RegExp = new FindPattern(String.raw`\b\w+:|\{.+\}`, 'g')

export const MEDIA_LINK_PATTERNS = {
  /** Group 7 is the video id if it has eleven characters. */
  youtube: /^.*((youtu.be\/)|(v\/)|(\/u\/\w\/)|(embed\/|youtube\.com\/(?:shorts|live)\/)|(watch\?(?:.*&(?=v=))?))\??(?:v?=)?([^#&?]*).*/,
  /** Group 1 is the video id. */
  vimeo: /https?:\/\/vimeo.com\/(\d+)/i,
  image: new FindPattern(String.raw`(?:jpe?g|gif|png)(?:\?.*)?$`, 'gm') as RegExp,
}

/** The given capture group of every match. */
export const matchAll = (text: string, pattern: RegExp, group: number): string[] =>
  Array.from(text.matchAll(new RegExp(pattern.source, 'g')), (match) => match[group])
