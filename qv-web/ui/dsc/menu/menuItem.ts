/** An entry in an actions menu or a list of choices. */
export interface MenuItem {
  id: string | number
  title: string
  /** A route. It makes the entry a link. */
  to?: string
  onClick?(id: string | number, title: string): void
  /** In a bottom sheet, called instead of closing it. */
  onClose?(item: MenuItem, closeModal: () => void): void
  iconKey?: string
  iconName?: string
  /** In a bottom sheet, a round picture in place of the icon. If it is empty, a default picture is shown. */
  mediaThumb?: string | null
  selected?: boolean
}

export const iconKeyOf = ({ iconKey, iconName, title }: MenuItem) => iconKey ?? iconName ?? title
