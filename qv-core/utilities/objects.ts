/** Removes all falsy elements. */
export const compact = <Element>(list: readonly Element[]) => list.filter(Boolean) as Exclude<Element, null | undefined | false | 0 | ''>[]

/** Records from the server have the name of their type, which it doesn't accept in inputs. */
export const withoutTypename = <Entry extends { __typename?: string }>({ __typename, ...entry }: Entry) => entry

export const includes = <Element>(value: Element, list: readonly Element[]) => list.includes(value)

export const hasKey = (object: object, key: PropertyKey | null | undefined) =>
  key !== null && key !== undefined && key !== '' && key in object

export function shallowEqual(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  const keys = Object.keys(one)
  return (
    keys.length === Object.keys(other).length &&
    keys.every((key) => Object.hasOwn(other, key) && Object.is(one[key as never], other[key as never]))
  )
}

const without = (record: object | null | undefined, ignored: readonly string[]) =>
  Object.fromEntries(Object.entries(record ?? {}).filter(([key]) => !ignored.includes(key)))

/** For `shouldComponentUpdate`: whether any props or state other than the ignored ones have changed. */
export const shouldUpdateOmitting = (
  component: { props: object; state?: object | null },
  nextProps: object,
  nextState: object | null | undefined,
  ignoredProps: readonly string[] = [],
  ignoredState: readonly string[] = [],
) =>
  !shallowEqual(without(component.props, ignoredProps), without(nextProps, ignoredProps)) ||
  !shallowEqual(without(component.state, ignoredState), without(nextState, ignoredState))

/** Whether all content of a card is null. Fields that weren't loaded are undefined and count as content. */
export const isEmptyCard = (
  card: { title?: unknown; body?: unknown; media?: unknown; aliases?: unknown; links?: unknown } | null | undefined,
) => card?.title === null && card.body === null && card.media === null && card.aliases === null && card.links === null
