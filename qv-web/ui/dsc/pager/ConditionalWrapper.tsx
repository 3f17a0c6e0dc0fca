import type { ComponentType, ReactNode } from 'react'

type WrapperProps<Props> = Props & {
  condition: unknown
  Wrapper: ComponentType<Props & { children?: ReactNode }>
  AlternateWrapper?: ComponentType<Props & { children?: ReactNode }>
  children?: ReactNode
}

/** Wraps the content in one of two containers, which gets all other props. If there is no second one, the content stays as it is. */
export function ConditionalWrapper<Props extends object>(props: WrapperProps<Props>) {
  const { condition, Wrapper, AlternateWrapper, children, ...rest } = props
  const Chosen = condition ? Wrapper : AlternateWrapper
  return Chosen ? <Chosen {...(rest as unknown as Props)}>{children}</Chosen> : children
}
