import type { Text } from '../../editing/EditFields'

// Texts for constant lists of fields, translated when they are rendered. The English versions are in texts/en/cardEdit.json.

/** A text of the forms for shelves, books and chapters. */
export const formText =
  (name: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.card.darkForms.${name}`)

export const settingTexts = (name: string) => ({
  title: formText(`settings.${name}.title`),
  subtitle: formText(`settings.${name}.subtitle`),
})

/** A text of the form for posts. */
export const postText =
  (name: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.card.updateCard.mediaCardUpdateForm.${name}`)

export const cardTypeText =
  (type: string): Text =>
  (t) =>
    t(`common:global.constants.cards.types.${type}`)
