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

/** A library's names and pictures. */
export const LIBRARY_INFO: EditField[] = [
  {
    title: text('headline'),
    permissions: ['body'],
    input: <TextInput field="body" maxLength={30} placeholder={text('more_details')} />,
  },
  { title: text('thumbnail_and_image'), permissions: ['mediaThumb', 'mediaIcon'], input: <PicturesInput /> },
  {
    title: text('description'),
    permissions: ['description'],
    input: <TextInput field="description" maxLength={470} placeholder={text('short_summary')} />,
  },
  {
    title: text('library_branding'),
    subtitle: text('for_best_results'),
    permissions: ['mediaLogoLight', 'mediaLogoDark'],
    input: <BrandingImage />,
  },
  {
    title: text('web_images'),
    subtitle: text('upload_criteria'),
    permissions: ['mediaFavicon', 'mediaWebclip'],
    input: <WebImagesSelector />,
  },
]

function BrandingImage() {
  return (
    <PictureAreas
      areas={[
        { field: 'mediaLogoLight', variant: 'dark', caption: imageText('dark_backgrounds') },
        { field: 'mediaLogoDark', variant: 'light', caption: (t) => `${imageText('logo_for')(t)} ${imageText('light_backgrounds')(t)}` },
      ]}
    />
  )
}

function WebImagesSelector() {
  return (
    <PictureAreas
      areas={[
        { field: 'mediaWebclip', variant: 'square', caption: text('webclip') },
        { field: 'mediaFavicon', variant: 'square', caption: () => 'Favicon (32x32px)' },
      ]}
    />
  )
}
