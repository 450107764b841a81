import { useState } from 'preact/hooks'

type Values = Record<string, unknown>

/** The values of a panel's controls. The parent window and the page's own listeners are told of every change. */
export function useTweaks<Tweaks extends Values>(defaults: Tweaks) {
  const [values, setValues] = useState(defaults)

  function setTweak(edits: Partial<Tweaks>): void
  function setTweak<Key extends keyof Tweaks & string>(key: Key, value: Tweaks[Key]): void
  function setTweak(change: string | Partial<Tweaks>, value?: unknown) {
    const edits = typeof change === 'string' ? { [change]: value } : change
    setValues((before) => ({ ...before, ...edits }))
    window.parent.postMessage({ type: '__edit_mode_set_keys', edits }, '*')
    window.dispatchEvent(new CustomEvent('tweakchange', { detail: edits }))
  }
  return [values, setTweak] as const
}
