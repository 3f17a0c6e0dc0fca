import type { ContentCardInput } from 'qv-core/graphql/generated/schemaTypes'

type Settings = NonNullable<ContentCardInput['rainbowRoadSettings']>
type Header = NonNullable<Settings['header']>
type Body = NonNullable<Settings['body']>
type Nodes = NonNullable<Settings['nodes']>

interface ChosenImage {
  image?: string | null
}

/** The values of the road form. */
export interface RainbowRoadForm {
  main: Pick<ContentCardInput, 'title' | 'description' | 'engagementTypes'> & Pick<Settings, 'font'> & { icon: ChosenImage }
  header: Pick<Header, 'darkMode' | 'color' | 'showTopInfo'> & { useBackgroundImage?: boolean; backgroundImage: ChosenImage }
  body: Pick<Body, 'darkMode' | 'color'> & { useBackgroundImage?: boolean; backgroundImage: ChosenImage }
  nodes: Pick<Nodes, 'circleSize' | 'lineStyle' | 'lineColor' | 'outline' | 'winding'> & { useIcon?: boolean; icon: ChosenImage }
}

export function toRainbowRoadInput({ main, header, body, nodes }: RainbowRoadForm): ContentCardInput {
  const { circleSize, lineStyle, lineColor, outline, winding } = nodes
  return {
    title: main.title,
    description: main.description,
    mediaIcon: main.icon.image,
    engagementTypes: main.engagementTypes,
    rainbowRoadSettings: {
      font: main.font,
      header: {
        darkMode: header.darkMode,
        color: header.color,
        image: header.useBackgroundImage ? header.backgroundImage.image : null,
        showTopInfo: header.showTopInfo,
      },
      body: { darkMode: body.darkMode, color: body.color, image: body.useBackgroundImage ? body.backgroundImage.image : null },
      nodes: { circleSize, icon: nodes.useIcon ? nodes.icon.image : null, lineStyle, lineColor, outline, winding },
    },
  }
}
