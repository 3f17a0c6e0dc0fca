/** The last text that `GroupTemplateCards` has saved for each card, by the card's id. */
export const savedTexts = new Map<string, string>()
