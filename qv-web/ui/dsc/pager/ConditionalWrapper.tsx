import type { ComponentType, ReactNode } from 'react'

type WrapperProps<Props> = Props & {
  condition: unknown
  Wrapper: ComponentType<Props & { children?: ReactNode }>
  AlternateWrapper?: ComponentType<Props & { children?: ReactNode }>
  children?: ReactNode
}

/** The content inside one container or the other, which gets all further props; without the other, the bare content. */
export function ConditionalWrapper<Props extends object>(props: WrapperProps<Props>) {
  const { condition, Wrapper, AlternateWrapper, children, ...rest } = props
  const Chosen = condition ? Wrapper : AlternateWrapper
  return Chosen ? <Chosen {...(rest as unknown as Props)}>{children}</Chosen> : children
}
