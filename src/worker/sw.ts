// The offline cache worker, served as /sw: the installed game starts and plays with whatever was loaded before.
import { passThroughHosts, ServiceConfig } from '../services/settings.ts'

declare const __ENTRY_FILES__: string[]
/** Every file of this build whose name carries a hash. */
declare const __HASHED_FILES__: string[]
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
  const store = async (path: string) => {
    const request = new Request(path)
    const answer = await fetch(request)
    if (isSound(request, answer)) await cache.put(request, answer)
  }
  await Promise.allSettled(SHELL.map(store))
}

async function retireOldFiles() {
  for (const name of await caches.keys()) if (name !== CACHE) await caches.delete(name)
  const cache = await caches.open(CACHE)
  // Tiles stay, whatever release they are from: an old street is better than none.
  for (const request of await cache.keys()) {
    const { origin, pathname } = new URL(request.url)
    if (origin === self.location.origin && pathname.startsWith('/assets/') && !__HASHED_FILES__.includes(pathname))
      await cache.delete(request)
  }
  await self.clients.claim()
}

const isPage = ({ mode, url }: Request) => mode === 'navigate' || /(\/|\.html)$/.test(new URL(url).pathname)

/** Some hosts answer with their page where a file is missing. */
const isSound = (request: Request, answer: Response) =>
  answer.ok && (isPage(request) || !answer.headers.get('content-type')?.startsWith('text/html'))

function keep(request: Request, answer: Response): Response {
  const copy = answer.clone()
  caches
    .open(CACHE)
    .then((cache) => cache.put(request, copy))
    .catch(() => {})
  return answer
}

/** One file is asked for in several manners, and hosts that send "Vary: Origin" would keep them apart. */
const byPath: CacheQueryOptions = { ignoreSearch: true, ignoreVary: true }

async function networkFirst(request: Request): Promise<Response> {
  try {
    const answer = await fetch(request)
    // An error must never replace a working copy, on the screen or in the cache.
    return isSound(request, answer) ? keep(request, answer) : ((await caches.match(request, byPath)) ?? answer)
  } catch (offline) {
    const stored = (await caches.match(request, byPath)) ?? (await caches.match('/', byPath))
    if (stored) return stored
    throw offline
  }
}

async function cacheFirst(request: Request): Promise<Response> {
  const stored = await caches.match(request)
  if (stored) return stored
  const answer = await fetch(request)
  return answer.ok ? keep(request, answer) : answer
}

/** It may lie on another host, and is there to be changed. */
const contentAddress = new URL(ServiceConfig.content.url, self.location.origin).href

const passesThrough = (host: string) => passThroughHosts.some((known) => host === known || host.endsWith(`.${known}`))

self.addEventListener('install', (event) => {
  event.waitUntil(
    storeShell()
      .catch(() => {})
      .then(() => self.skipWaiting()),
  )
})

self.addEventListener('activate', (event) => event.waitUntil(retireOldFiles()))

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { host, origin } = new URL(request.url)
  if (request.method !== 'GET' || passesThrough(host)) return
  event.respondWith(origin === self.location.origin || request.url === contentAddress ? networkFirst(request) : cacheFirst(request))
})
