import type { Text } from '../../editing/EditFields'

// Words that stand in tables. Their English is in texts/en/cardEdit.json.

/** Of the forms for shelves, books and chapters. */
export const formText =
  (name: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.card.darkForms.${name}`)

/** The title and the explanation of a setting. */
export const settingTexts = (name: string) => ({
  title: formText(`settings.${name}.title`),
  subtitle: formText(`settings.${name}.subtitle`),
})

/** Of the form for posts. */
export const postText =
  (name: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.card.updateCard.mediaCardUpdateForm.${name}`)

export const cardTypeText =
  (type: string): Text =>
  (t) =>
    t(`common:global.constants.cards.types.${type}`)
