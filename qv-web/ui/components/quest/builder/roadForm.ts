import { type ContentCardInput, RainbowRoadCircleSize, RainbowRoadFont, RainbowRoadLineStyle } from 'qv-core/graphql/generated/schemaTypes'
import { changesSince, valuesBefore } from 'qv-core/rules/merge/mergeRecords'
import { compact } from 'qv-core/utilities/objects'
import type { ImageUploadState } from '../../../dsc/upload/imageUploadState'
import type { FormCard } from '../../composer/forms/newPostFormProps'
import { type RainbowRoadForm, toRainbowRoadInput } from '../../navigation/rainbowRoadInput'
import type { Road } from '../road/roadNodes'

const BODY_GREY = 'var(--color-grayscale-body)'
const LABEL_GREY = 'var(--color-grayscale-label)'
const THEME_COLORS = ['#000', 'var(--color-qv-primary)', 'var(--color-qv-secondary)']

export const SECTION_COLORS = [BODY_GREY, ...THEME_COLORS]
export const LINE_COLORS = ['#fff', LABEL_GREY, BODY_GREY, ...THEME_COLORS]

const toPicture = (image: string | null | undefined): ImageUploadState => ({ image: image ?? '' })

/** Null means no picture. An empty text means the default cover for the road's title. */
const getBackground = (image: string | null | undefined) => ({
  useBackgroundImage: typeof image === 'string',
  backgroundImage: toPicture(image),
})

/** The form's state for a stored road, or for a new one. */
export function getRoadForm(road?: Partial<Road>) {
  const { font, header, body, nodes } = road?.rainbowRoadSettings ?? {}
  return {
    main: {
      icon: toPicture(road?.media?.icon),
      title: road?.title ?? '',
      description: road?.description ?? '',
      engagementTypes: compact(road?.library_settings?.engagementTypes ?? []),
      font: font ?? RainbowRoadFont.Default,
    },
    header: {
      darkMode: header?.darkMode ?? false,
      color: header?.color ?? BODY_GREY,
      showTopInfo: header?.showTopInfo ?? true,
      ...getBackground(header?.image),
    },
    body: { darkMode: body?.darkMode ?? true, color: body?.color ?? BODY_GREY, ...getBackground(body?.image) },
    nodes: {
      circleSize: nodes?.circleSize ?? RainbowRoadCircleSize.Medium,
      lineStyle: nodes?.lineStyle ?? RainbowRoadLineStyle.Solid,
      lineColor: nodes?.lineColor ?? LABEL_GREY,
      outline: nodes?.outline ?? true,
      winding: nodes?.winding ?? false,
      useIcon: Boolean(nodes?.icon),
      icon: toPicture(nodes?.icon),
    },
  } satisfies RainbowRoadForm
}

export type RainbowRoadFormState = ReturnType<typeof getRoadForm>

/** The channel that contains a quest's creations. */
export interface CreationsChannel {
  url?: string | null
  title?: string | null
}

/** Like `getRoadForm`, for the road of a quest. */
export function getQuestForm(road?: Partial<Road>) {
  const { header, questSettings } = road?.rainbowRoadSettings ?? {}
  const { icon, backgroundImage, showMetaInformation } = questSettings?.creationNodeSettings ?? {}
  const form = getRoadForm(road)
  return {
    ...form,
    header: { ...form.header, showTopInfo: header?.showTopInfo ?? false },
    creations: {
      channel: (questSettings?.creationsChannel ?? undefined) as CreationsChannel | undefined,
      useCustomIcon: Boolean(icon),
      icon: toPicture(icon),
      useCustomBackgroundImage: Boolean(backgroundImage),
      backgroundImage: toPicture(backgroundImage),
      showMetaInformation: showMetaInformation ?? false,
    },
  }
}

export type QuestFormState = ReturnType<typeof getQuestForm>

export function toQuestInput({ creations, ...form }: QuestFormState): Omit<FormCard, 'type' | 'aliases'> {
  const input = toRainbowRoadInput(form)
  const { channel, useCustomIcon, icon, useCustomBackgroundImage, backgroundImage, showMetaInformation } = creations
  return {
    ...input,
    rainbowRoadSettings: {
      ...input.rainbowRoadSettings,
      questSettings: {
        creationsChannelUrl: channel?.url ?? '',
        creationNodeSettings: {
          icon: useCustomIcon ? icon.image : null,
          backgroundImage: useCustomBackgroundImage ? backgroundImage.image : null,
          showMetaInformation,
        },
      },
    },
  }
}

/** A road's stored values in the format of an edit, without the defaults that the form shows for settings that aren't set. */
function getStored(road: Road): ContentCardInput {
  const { questSettings, ...look } = road.rainbowRoadSettings ?? {}
  const { creationsChannel, creationNodeSettings } = questSettings ?? {}
  const settings = { ...look, questSettings: { creationsChannelUrl: creationsChannel?.url ?? '', creationNodeSettings } }
  const rainbowRoadSettings = JSON.parse(JSON.stringify(settings), (name, value) => (name === '__typename' ? undefined : value))
  return { ...toQuestInput(getQuestForm(road)), rainbowRoadSettings }
}

/** The fields that have changed since the form was opened, and their previous values. */
export function getRoadUpdate(opened: Road, input: ContentCardInput) {
  const before = valuesBefore(input, getStored(opened))
  return { input: { cardID: opened._id, ...changesSince(before, input) }, before: changesSince(input, before) }
}
