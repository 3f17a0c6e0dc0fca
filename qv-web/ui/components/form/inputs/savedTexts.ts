/** The last text that `GroupTemplateCards` has saved for each card, by the card's id. */
export const savedTexts = new Map<string, string>()

/** An empty field is only unsaved if the user has cleared it. One that was never filled in stands for the template's text. */
export const isTextUnsaved = (card: string, text: string) => text.trim() !== (savedTexts.get(card) ?? '').trim()
