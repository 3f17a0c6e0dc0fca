import { isNativePlatform, openBrowser } from 'qv-core/services/phoneShell'
import { useTranslation } from 'react-i18next'
import { CalendarIcon } from '../../dsc/icons'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { type CalendarEvent, getCalendarEntry, getCalendarFile, getGoogleCalendarLink } from './calendarEntry'

function saveFile(text: string, name: string) {
  const url = URL.createObjectURL(new Blob([text], { type: 'text/calendar' }))
  Object.assign(document.createElement('a'), { href: url, download: name }).click()
  URL.revokeObjectURL(url)
}

export function AddToCalendarButton({ event, id }: { event: CalendarEvent; id: string }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.events.addToCalendar' })
  const entry = getCalendarEntry(event)
  if (!entry) return null
  const calendars = [
    {
      id: 'google',
      title: t('google', 'Google Calendar'),
      onClick: () => openBrowser({ url: getGoogleCalendarLink(entry), windowName: isNativePlatform() ? '_system' : '_blank' }),
    },
    {
      id: 'file',
      title: t('file', 'Other calendars (file)'),
      onClick: () => saveFile(getCalendarFile(entry, `${id}@${window.location.host}`), `${entry.title || 'event'}.ics`),
    },
  ]
  return (
    <DropdownMenu
      menuList={calendars}
      noIcons
      buttonClass="button button-secondary button-normal"
      menuXOffsetOverride={0}
      menuYOffsetOverride={5}
    >
      <CalendarIcon size={18} />
      {t('label', 'Add to calendar')}
    </DropdownMenu>
  )
}
