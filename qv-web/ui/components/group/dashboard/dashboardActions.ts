import type { DistinctChannelCard } from './distinctChannels'

/** What the header and the menu of a dashboard do with it. */
export interface DashboardActions {
  scrollToWhatsNew(): void
  handleGroupAnalytics(open: boolean): void
  handleOpenUpdateGroup(): void
  handleAnnouncementPostBox(): void
  handleMobilizationForm(type: DistinctChannelCard): void
  handleEventGroupForm(): void
}
