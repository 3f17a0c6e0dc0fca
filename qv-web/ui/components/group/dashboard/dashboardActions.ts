import type { DistinctChannelCard } from './distinctChannels'

/** What the dashboard's header and menu can do. */
export interface DashboardActions {
  scrollToWhatsNew(): void
  handleGroupAnalytics(open: boolean): void
  handleOpenUpdateGroup(): void
  handleAnnouncementPostBox(): void
  handleMobilizationForm(type: DistinctChannelCard): void
  handleEventGroupForm(): void
}
