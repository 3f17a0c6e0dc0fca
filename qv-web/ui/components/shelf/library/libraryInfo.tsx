import type { EditField, Text } from '../../editing/EditFields'
import { PicturesInput, TextInput } from '../../editing/inputs'
import { PictureAreas } from './PictureAreas'

const text =
  (key: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.library.${key}`)

const imageText =
  (key: string): Text =>
  (t) =>
    t(`common:imports.qvWeb.ui.components.generic.editScreen.brandingImage.${key}`)

/** What a library is called by and looks like. */
export const LIBRARY_INFO: EditField[] = [
  {
    title: text('headline'),
    rights: ['body'],
    input: <TextInput member="body" maxLength={30} placeholder={text('more_details')} />,
  },
  { title: text('thumbnail_and_image'), rights: ['mediaThumb', 'mediaIcon'], input: <PicturesInput /> },
  {
    title: text('description'),
    rights: ['description'],
    input: <TextInput member="description" maxLength={470} placeholder={text('short_summary')} />,
  },
  {
    title: text('library_branding'),
    subtitle: text('for_best_results'),
    rights: ['mediaLogoLight', 'mediaLogoDark'],
    input: <BrandingImage />,
  },
  {
    title: text('web_images'),
    subtitle: text('upload_criteria'),
    rights: ['mediaFavicon', 'mediaWebclip'],
    input: <WebImagesSelector />,
  },
]

function BrandingImage() {
  return (
    <PictureAreas
      areas={[
        { member: 'mediaLogoLight', look: 'dark', caption: imageText('dark_backgrounds') },
        { member: 'mediaLogoDark', look: 'light', caption: (t) => `${imageText('logo_for')(t)} ${imageText('light_backgrounds')(t)}` },
      ]}
    />
  )
}

function WebImagesSelector() {
  return (
    <PictureAreas
      areas={[
        { member: 'mediaWebclip', look: 'square', caption: text('webclip') },
        { member: 'mediaFavicon', look: 'square', caption: () => 'Favicon (32x32px)' },
      ]}
    />
  )
}
