import { type ComponentProps, createContext, use } from 'react'

/** Heading level of card titles. Set where cards directly follow the page's own heading rather than that of a list. */
export const CardTitleLevel = createContext<number | undefined>(undefined)

export const CardTitle = (props: ComponentProps<'h3'>) => <h3 dir="auto" aria-level={use(CardTitleLevel)} {...props} />
