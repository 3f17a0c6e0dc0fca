/** The list with one permission granted or taken back; the others stay. */
export const withFeature = (features: readonly string[] | null | undefined, feature: string, isOn: boolean): string[] => {
  const others = (features ?? []).filter((id) => id !== feature)
  return isOn ? [...others, feature] : others
}
