import { type ComponentProps, createContext, use } from 'react'

/** Heading level of card titles; 3 if undefined. Pages that show a card directly below their h1 set it to 2. */
export const CardTitleLevel = createContext<number | undefined>(undefined)

export const CardTitle = (props: ComponentProps<'h3'>) => <h3 dir="auto" aria-level={use(CardTitleLevel)} {...props} />
