import type { ComponentType, ReactNode } from 'react'

type WrapperProps<Props> = Props & {
  condition: unknown
  Wrapper: ComponentType<Props & { children?: ReactNode }>
  AlternateWrapper?: ComponentType<Props & { children?: ReactNode }>
  children?: ReactNode
}

/** Wraps the content in `Wrapper` if the condition holds, otherwise in `AlternateWrapper`, if given. The wrapper gets all other props. */
export function ConditionalWrapper<Props extends object>(props: WrapperProps<Props>) {
  const { condition, Wrapper, AlternateWrapper, children, ...rest } = props
  const Chosen = condition ? Wrapper : AlternateWrapper
  return Chosen ? <Chosen {...(rest as unknown as Props)}>{children}</Chosen> : children
}
