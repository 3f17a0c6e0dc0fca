import type { DistinctChannelCard } from './distinctChannels'

/** The actions of the dashboard's header and menu. */
export interface DashboardActions {
  scrollToWhatsNew(): void
  handleGroupAnalytics(open: boolean): void
  handleOpenUpdateGroup(): void
  handleAnnouncementPostBox(): void
  handleMobilizationForm(type: DistinctChannelCard): void
  handleEventGroupForm(): void
}
