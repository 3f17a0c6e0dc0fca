/** Adds or removes one permission and keeps the others. */
export const withFeature = (features: readonly string[] | null | undefined, feature: string, isOn: boolean): string[] => {
  const others = (features ?? []).filter((id) => id !== feature)
  return isOn ? [...others, feature] : others
}
