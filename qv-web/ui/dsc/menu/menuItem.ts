/** One entry of an actions menu or a list of choices. */
export interface MenuItem {
  id: string | number
  title: string
  /** A route; the entry is then a link. */
  to?: string
  onClick?(id: string | number, title: string): void
  /** In a bottom sheet, in place of closing the sheet. */
  onClose?(item: MenuItem, closeModal: () => void): void
  iconKey?: string
  iconName?: string
  /** In a bottom sheet, a round picture in place of the icon: the default one when it is empty. */
  mediaThumb?: string | null
  selected?: boolean
}

export const iconKeyOf = ({ iconKey, iconName, title }: MenuItem) => iconKey ?? iconName ?? title
