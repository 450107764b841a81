// The offline cache worker, served as /sw: the installed game starts and plays with whatever was loaded before.
import { passThroughHosts } from '../services/settings.ts'

declare const __ENTRY_FILES__: string[]
declare const self: ServiceWorkerGlobalScope

/** A new name retires every older cache at the next activation. */
const CACHE = 'copaluz-v6'
const SHELL = [
  '/',
  '/index.html',
  '/manifest.webmanifest',
  '/icons/icon-192.png',
  '/icons/icon-512.png',
  '/icons/apple-touch-icon.png',
  '/branding/orvanto.png',
  '/branding/ruta-copaluz-loading.png',
  // The first visit loads these before the worker is there to see them pass.
  ...__ENTRY_FILES__,
]

async function storeShell() {
  const cache = await caches.open(CACHE)
  await cache.addAll(SHELL)
}

async function retireOldCaches() {
  for (const name of await caches.keys()) if (name !== CACHE) await caches.delete(name)
  await self.clients.claim()
}

/** Only good answers are kept: an error page must never replace a working copy. */
function keep(request: Request, answer: Response): Response {
  if (answer.ok) {
    const copy = answer.clone()
    caches
      .open(CACHE)
      .then((cache) => cache.put(request, copy))
      .catch(() => {})
  }
  return answer
}

/** One file is asked for in several manners, and hosts that send "Vary: Origin" would keep them apart. */
const byPath: CacheQueryOptions = { ignoreSearch: true, ignoreVary: true }

async function networkFirst(request: Request): Promise<Response> {
  try {
    return keep(request, await fetch(request))
  } catch (offline) {
    const stored = (await caches.match(request, byPath)) ?? (await caches.match('/', byPath))
    if (stored) return stored
    throw offline
  }
}

const cacheFirst = async (request: Request) => (await caches.match(request)) ?? keep(request, await fetch(request))

const passesThrough = (host: string) => passThroughHosts.some((known) => host === known || host.endsWith(`.${known}`))

self.addEventListener('install', (event) => {
  event.waitUntil(
    storeShell()
      .catch(() => {})
      .then(() => self.skipWaiting()),
  )
})

self.addEventListener('activate', (event) => event.waitUntil(retireOldCaches()))

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { host, origin } = new URL(request.url)
  if (request.method !== 'GET' || passesThrough(host)) return
  event.respondWith(origin === self.location.origin ? networkFirst(request) : cacheFirst(request))
})
