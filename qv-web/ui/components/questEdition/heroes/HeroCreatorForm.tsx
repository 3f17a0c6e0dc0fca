import { useCurrentUser } from 'qv-core/client/currentUser'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { type FormEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { Button } from '../../../dsc/button/Button'
import { IconButton } from '../../../dsc/button/IconButton'
import { CheckmarkIcon, ChevronLeftIcon, ChevronRightIcon, CloseIcon, LockIcon, MinusIcon, PlusIcon } from '../../../dsc/icons'
import { getVisiblePage, scrollToPage } from '../../../dsc/pager/pageStrip'
import { canEditDisplayName } from '../../account/childFeatures'
import { useQuest } from '../../quest/useQuest'
import { ageProblem, hasNoProblems, nameProblem, stepAge } from '../editionRules'
import { HeroAvatar } from './HeroAvatar'
import './HeroCreatorForm.css'
import { SkyField } from '../SkyField'
import { SkyError } from '../SkyPage'
import { AVATAR_IDS, type HeroLook, isLockedAvatar, isLockedSkinTone, SKIN_TONES } from './heroes'

export interface HeroRecord {
  avatar: HeroLook
  name: string
  /** As typed. */
  age: string
}

interface HeroCreatorFormProps {
  state: HeroRecord
  setState(change: (state: HeroRecord) => HeroRecord): void
  onSubmit(): void
  onCancel(): void
  isSaving?: boolean
  /** Why it could not be saved. */
  failure?: string
  /** The hero belongs to another member of the family. Characters that the user has unlocked stay locked for this hero. */
  notLoggedInUser?: boolean
}

/** Creates or edits a hero: character, skin tone, name and age. */
export function HeroCreatorForm({ state, setState, onSubmit, onCancel, isSaving, failure, notLoggedInUser }: HeroCreatorFormProps) {
  const { currentUser, refetchCurrentUser } = useCurrentUser()
  const canRename = canEditDisplayName(currentUser)
  // The guardian may just have allowed the child to change names on another device.
  useEffect(() => {
    if (!canRename) refetchCurrentUser().catch(() => undefined)
  }, [canRename, refetchCurrentUser])
  const quest = useQuest(APP_CONFIG.public.main_quest_url ?? '')
  const [problems, setProblems] = useState<{ name?: string; age?: string }>({})
  const hasUnlocked = Boolean(quest && quest.isComplete) && !notLoggedInUser
  const { avatar, name, age } = state
  const isLocked = !hasUnlocked && isLockedAvatar(avatar.avatar)

  const change = (part: Partial<HeroRecord>) => setState((hero) => ({ ...hero, ...part }))
  const changeLook = (part: Partial<HeroLook>) => setState((hero) => ({ ...hero, avatar: { ...hero.avatar, ...part } }))

  function save(event: FormEvent) {
    event.preventDefault()
    const newProblems = { name: nameProblem(name, 'Please enter a name'), age: ageProblem(age) }
    setProblems(newProblems)
    if (hasNoProblems(newProblems) && !isLocked) onSubmit()
  }

  return (
    <form className="hero-form" onSubmit={save} noValidate>
      <CharacterSlider look={avatar} hasUnlocked={hasUnlocked} onChange={(id) => changeLook({ avatar: id })} />
      <fieldset className="hero-tones" aria-label="Skin tone">
        {SKIN_TONES.map((tone, index) => {
          const isToneLocked = !hasUnlocked && isLockedSkinTone(tone)
          return (
            <button
              key={tone}
              type="button"
              aria-label={`Skin tone ${index + 1}`}
              aria-pressed={tone === avatar.skinTone}
              disabled={isToneLocked}
              style={{ backgroundColor: tone }}
              onClick={() => changeLook({ skinTone: tone })}
            >
              {isToneLocked && <LockIcon size={16} />}
            </button>
          )
        })}
      </fieldset>
      <div className="hero-fields">
        {canRename ? (
          <SkyField label="name" value={name} error={problems.name} onChange={(text) => change({ name: text })} />
        ) : (
          <h2>{name}</h2>
        )}
        <div className="hero-age">
          <IconButton data-repeatable label="One year younger" variant="secondary" onClick={() => change({ age: stepAge(age, -1) })}>
            <MinusIcon />
          </IconButton>
          <SkyField label="age" type="number" inputMode="numeric" min={1} value={age} onChange={(text) => change({ age: text })} />
          <IconButton data-repeatable label="One year older" variant="secondary" onClick={() => change({ age: stepAge(age, 1) })}>
            <PlusIcon />
          </IconButton>
        </div>
        <SkyError>{problems.age}</SkyError>
      </div>
      <SkyError>{failure}</SkyError>
      <div className="sky-actions">
        <Button variant="secondary" icon={<CloseIcon />} onClick={onCancel}>
          Cancel
        </Button>
        <Button type="submit" icon={isLocked ? <LockIcon /> : <CheckmarkIcon />} disabled={isLocked} loading={isSaving}>
          Save
        </Button>
      </div>
    </form>
  )
}

interface CharacterSliderProps {
  look: HeroLook
  hasUnlocked: boolean
  onChange(avatar: string): void
}

/** Shows one character at a time, which is the selected one. */
function CharacterSlider({ look, hasUnlocked, onChange }: CharacterSliderProps) {
  const strip = useRef<HTMLDivElement>(null)
  /** The character to which a button is scrolling. The characters in between aren't selected. */
  const scrollTarget = useRef<string>(undefined)
  const [first] = useState(() => AVATAR_IDS.indexOf(look.avatar))
  const index = AVATAR_IDS.indexOf(look.avatar)

  const show = (next: number, behavior?: ScrollBehavior) => scrollToPage(strip.current!, next, behavior)
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls to the hero once
  useLayoutEffect(() => show(first, 'instant'), [])

  /** Selects the next character at once; the strip follows. */
  function choose(next: number) {
    scrollTarget.current = AVATAR_IDS[next]
    onChange(AVATAR_IDS[next])
    show(next)
  }
  const stopScrolling = () => {
    scrollTarget.current = undefined
  }
  function selectVisible() {
    const visibleAvatar = AVATAR_IDS[getVisiblePage(strip.current!)]
    if (scrollTarget.current) return visibleAvatar === scrollTarget.current && stopScrolling()
    if (visibleAvatar && visibleAvatar !== look.avatar) onChange(visibleAvatar)
  }
  return (
    <div className="hero-slider">
      <IconButton data-repeatable label="Previous character" disabled={index === 0} onClick={() => choose(index - 1)}>
        <ChevronLeftIcon size={40} />
      </IconButton>
      <div className="hero-strip" ref={strip} onScroll={selectVisible} onPointerDown={stopScrolling} onWheel={stopScrolling}>
        {AVATAR_IDS.map((id) => {
          const isLocked = !hasUnlocked && isLockedAvatar(id)
          return (
            <div key={id} className={`hero-slide ${isLocked ? 'locked' : ''}`.trimEnd()}>
              <HeroAvatar avatar={id} colors={look} />
              {isLocked && (
                <span className="hero-lock">
                  <LockIcon size={30} />
                </span>
              )}
            </div>
          )
        })}
      </div>
      <IconButton data-repeatable label="Next character" disabled={index === AVATAR_IDS.length - 1} onClick={() => choose(index + 1)}>
        <ChevronRightIcon size={40} />
      </IconButton>
    </div>
  )
}
