import { type ComponentProps, createContext, use } from 'react'

/** Set where a card stands right below the page's own heading, and not in a list with a name. */
export const CardTitleLevel = createContext<number | undefined>(undefined)

export const CardTitle = (props: ComponentProps<'h3'>) => <h3 dir="auto" aria-level={use(CardTitleLevel)} {...props} />
