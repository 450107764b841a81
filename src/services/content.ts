// Holds the publisher's content. The game never waits for it: it begins with the copy from the last visit or the built-in
// content, and takes the new document when it arrives.
import { defaultContent } from '../assets/defaultContent.ts'
import { type ContentDocument, validateContent } from './contentDocument.ts'
import { ServiceConfig, tippingPage } from './settings.ts'
import { readStored, writeStored } from './storage.ts'

const STORAGE_KEY = 'copaluz_content_v1'
const PATIENCE_MS = 6000

let current: ContentDocument = defaultContent(tippingPage)
const listeners = new Set<() => void>()

const tell = () => {
  for (const listener of listeners) listener()
}

function storedBody(): unknown {
  try {
    return JSON.parse(readStored(STORAGE_KEY) ?? 'null')?.body
  } catch {
    return null
  }
}

/** The answer's body, or null if anything went wrong. */
async function fetchBody(): Promise<unknown> {
  const patience = new AbortController()
  const timer = setTimeout(() => patience.abort(), PATIENCE_MS)
  try {
    const answer = await fetch(ServiceConfig.content.url, { cache: 'no-cache', signal: patience.signal })
    clearTimeout(timer)
    return answer.ok ? await answer.json() : null
  } catch {
    clearTimeout(timer)
    return null
  }
}

export const RemoteContent = {
  get meta() {
    return current.meta
  },
  get supporters() {
    return current.supporters
  },
  get npcs() {
    return current.npcs
  },
  get lotes() {
    return current.lotes
  },
  get ui() {
    return current.ui
  },

  onChange(listener: () => void) {
    listeners.add(listener)
    return () => void listeners.delete(listener)
  },

  async load() {
    const stored = validateContent(storedBody())
    if (stored) {
      current = stored
      tell()
    }
    const body = await fetchBody()
    const fresh = validateContent(body)
    if (!fresh) return
    current = fresh
    // The body is stored unchecked, since a later release may understand more of it.
    writeStored(STORAGE_KEY, JSON.stringify({ at: Date.now(), body }))
    tell()
  },
}
