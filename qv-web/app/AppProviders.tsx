import { CurrentUserProvider } from 'qv-core/client/currentUser'
import { type ComponentType, createElement, type ReactNode } from 'react'
import { EngagementSamplingProvider } from '../ui/components/feed/EngagementSamplingProvider'
import { GroupsFilterProvider } from '../ui/components/group/switcher/GroupsFilterProvider'
import { MessagingProvider } from '../ui/components/messaging/MessagingProvider'
import { NavigationStateProvider } from '../ui/components/navigation/NavigationState'
import { SearchProvider } from '../ui/components/search/SearchProvider'
import { UniversalWalletProvider } from '../ui/components/wallet/UniversalWalletProvider'
import { GoogleMapsProvider } from '../ui/dsc/location/GoogleMapsProvider'
import { MarkdownProvider } from '../ui/dsc/markdown/MarkdownProvider'
import { ModalStackProvider } from '../ui/dsc/overlay/ModalStackProvider'
import { SidebarProvider } from '../ui/dsc/sidebar/SidebarProvider'
import { NewToastProvider } from '../ui/dsc/toast/NewToastProvider'
import { ToastProvider } from '../ui/dsc/toast/ToastProvider'

type Provider = ComponentType<{ children: ReactNode }>

/**
 * Contexts that all screens share, outermost first: each may use the ones before it. They are part of the first script, so code that needs
 * GraphQL documents is loaded later, by a `hookComponent`.
 */
const PROVIDERS: Provider[] = [
  CurrentUserProvider,
  UniversalWalletProvider,
  ModalStackProvider,
  NavigationStateProvider,
  ToastProvider,
  NewToastProvider,
  SidebarProvider,
  GoogleMapsProvider,
  MarkdownProvider,
  MessagingProvider,
  GroupsFilterProvider,
  EngagementSamplingProvider,
  SearchProvider,
]

export const AppProviders = ({ children }: { children: ReactNode }) =>
  PROVIDERS.reduceRight((content, provider) => createElement(provider, null, content), children)
