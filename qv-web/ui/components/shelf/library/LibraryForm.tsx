import type { DocumentNode } from 'graphql'
import { UpdateCardContainer } from '../../card/screens'
import { NewLibraryForm } from './NewLibraryForm'

interface LibraryFormProps {
  /** The library to edit. Without it a new one is created. */
  card?: { url?: string | null }
  activeQuery?: { query: DocumentNode }
  close(): void
}

export default function LibraryForm({ card, ...props }: LibraryFormProps) {
  return card ? <UpdateCardContainer card={{ url: card.url }} {...props} /> : <NewLibraryForm {...props} />
}
