import { prefersReducedMotion } from 'qv-core/utilities/prefersReducedMotion'

const NOTES = [523.25, 659.25, 783.99]
/** In seconds. */
const NOTE_INTERVAL = 0.09

/** Plays three soft notes as a reward. Silent for users who prefer reduced motion. */
export function playChime() {
  if (prefersReducedMotion()) return
  const context = new AudioContext()
  for (const [index, frequency] of NOTES.entries()) {
    const start = context.currentTime + index * NOTE_INTERVAL
    const tone = new OscillatorNode(context, { type: 'triangle', frequency })
    const volume = new GainNode(context, { gain: 0 })
    volume.gain.setValueAtTime(0.0001, start)
    volume.gain.exponentialRampToValueAtTime(0.08, start + 0.02)
    volume.gain.exponentialRampToValueAtTime(0.0001, start + 0.6)
    tone.connect(volume).connect(context.destination)
    tone.start(start)
    tone.stop(start + 0.65)
    if (index === NOTES.length - 1) tone.onended = () => context.close()
  }
}
