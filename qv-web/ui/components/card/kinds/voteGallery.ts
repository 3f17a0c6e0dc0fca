import { StarIcon } from '../../../dsc/icons'
import { CreateVoteGalleryForm, VoteGalleryUpdateForm, VoteOrSkipItem, VoteOrSkipPreview } from '../../voting/screens'
import type { CardKind } from '../cardKinds'
import { withoutAuthor } from './sharedKinds'

export const voteGallery: CardKind = {
  ...withoutAuthor,
  icon: StarIcon,
  body: VoteOrSkipItem,
  isNeverListRow: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateVoteGalleryForm, Preview: VoteOrSkipPreview },
  editForm: VoteGalleryUpdateForm,
}
