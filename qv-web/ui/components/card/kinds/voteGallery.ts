import { StarIcon } from '../../../dsc/icons'
import { CreateVoteGalleryForm, VoteGalleryUpdateForm, VoteOrSkipItem, VoteOrSkipPreview } from '../../voting/screens'
import type { CardKind } from '../cardKinds'
import { notice } from './looks'

export const voteGallery: CardKind = {
  ...notice,
  icon: StarIcon,
  body: VoteOrSkipItem,
  isNeverListRow: true,
  isAllowedByDefault: true,
  createForm: { Form: CreateVoteGalleryForm, Preview: VoteOrSkipPreview },
  editForm: VoteGalleryUpdateForm,
}
