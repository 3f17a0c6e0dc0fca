import { ImagesSelector } from '../../../dsc/image/ImagesSelector'
import type { FormInputProps } from '../formSchema'

interface Pictures {
  coverPhoto?: string
  picture?: string
}

export default function ThumbAndCover({ value, placeholder = 'thumbsCoverImage', onChange }: FormInputProps<Pictures>) {
  return (
    <ImagesSelector
      title={placeholder}
      coverImage={value?.coverPhoto}
      thumbImage={value?.picture}
      coverTarget="coverPhoto"
      thumbTarget="picture"
      hasInitials
      handleUpdateState={(chosen) => onChange({ ...value, ...chosen })}
    />
  )
}
