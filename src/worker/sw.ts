// The offline cache worker, served as /sw: the installed game starts and plays with whatever was loaded before.
import { passThroughHosts, ServiceConfig } from '../services/settings.ts'

declare const __ENTRY_FILES__: string[]
/** Every file of this build whose name carries a hash. */
declare const __HASHED_FILES__: string[]
declare const self: ServiceWorkerGlobalScope

/** A new name retires every older cache at the next activation. */
const CACHE = 'copaluz-v6'
const SHELL = [
  '/manifest.webmanifest',
  '/icons/icon-192.png',
  '/icons/icon-512.png',
  '/icons/apple-touch-icon.png',
  '/branding/orvanto.png',
  '/branding/ruta-copaluz-loading.png',
  // The first visit loads these before the worker is there to see them pass.
  ...__ENTRY_FILES__,
]
/** The game's page has two names. */
const PAGES = ['/', '/index.html'].map((path) => self.location.origin + path)
/** How long the network may be silent while there is a copy. */
const PATIENCE_MS = 3000

const isPage = ({ mode, url }: Request) => mode === 'navigate' || /(\/|\.html)$/.test(new URL(url).pathname)

/** Some hosts answer with their page where a file is missing. */
const isSound = (request: Request, answer: Response) =>
  answer.ok && (isPage(request) || !answer.headers.get('content-type')?.startsWith('text/html'))

/** A file is one whatever it is asked for, and hosts that send "Vary: Origin" would keep its copies apart. */
const addressOf = ({ url }: Request) => url.split('?')[0]
const copyAt = (address: string) => caches.match(address, { ignoreVary: true })

const hashedFilesOf = async (page: Response) => (await page.text()).match(/\/assets\/[^"]+/g) ?? []

/** The page comes last, when all its files are there: an update that breaks off leaves the old game whole. */
async function keep(request: Request, answer: Response) {
  const cache = await caches.open(CACHE)
  const address = addressOf(request)
  if (!PAGES.includes(address)) return cache.put(address, answer)
  const files = await hashedFilesOf(answer.clone())
  await Promise.all(files.map(async (path) => (await cache.match(path, { ignoreVary: true })) ?? fetchAndKeep(path)))
  for (const page of PAGES) await cache.put(page, answer.clone())
  await retireOldFiles()
}

async function fetchAndKeep(path: string) {
  const request = new Request(path)
  const answer = await fetch(request)
  if (!isSound(request, answer)) throw new Error(`${path} is missing`)
  await keep(request, answer)
}

async function storeGame() {
  await Promise.allSettled(SHELL.map(fetchAndKeep))
  await fetchAndKeep('/').catch(() => {})
}

/** Does nothing until the page that is kept is this release's. */
async function retireOldFiles() {
  const cache = await caches.open(CACHE)
  const page = await cache.match('/', { ignoreVary: true })
  if (!page || !(await hashedFilesOf(page)).every((path) => __HASHED_FILES__.includes(path))) return
  for (const name of await caches.keys()) if (name !== CACHE) await caches.delete(name)
  // Tiles stay, whatever release they are from: an old street is better than none.
  for (const request of await cache.keys()) {
    const { origin, pathname } = new URL(request.url)
    if (origin === self.location.origin && pathname.startsWith('/assets/') && !__HASHED_FILES__.includes(pathname))
      await cache.delete(request)
  }
}

/** The network has let a request wait, and answered none since. */
let silent = false

async function networkFirst(request: Request, answering: Promise<Response>): Promise<Response> {
  // Every visit gives it another chance, but only one.
  const patience = silent && request.mode !== 'navigate' ? 0 : PATIENCE_MS
  const late = new Promise<'late'>((over) => setTimeout(over, patience, 'late'))
  const answer = await Promise.race([answering.catch(() => 'offline'), late])
  if (answer === 'late') silent = true
  // An error must never replace a working copy, on the screen or in the cache.
  else if (answer instanceof Response && isSound(request, answer)) return answer
  const copy = await copyAt(addressOf(request))
  if (copy) return copy
  try {
    return await answering
  } catch (offline) {
    const page = await copyAt('/')
    if (page) return page
    throw offline
  }
}

async function cacheFirst(request: Request): Promise<Response> {
  const stored = await caches.match(request)
  if (stored) return stored
  const answer = await fetch(request)
  if (!answer.ok) return answer
  const copy = answer.clone()
  caches
    .open(CACHE)
    .then((cache) => cache.put(request, copy))
    .catch(() => {})
  return answer
}

/** It may lie on another host, and is there to be changed. */
const contentAddress = new URL(ServiceConfig.content.url, self.location.origin).href

const passesThrough = (host: string) => passThroughHosts.some((known) => host === known || host.endsWith(`.${known}`))

self.addEventListener('install', (event) => event.waitUntil(storeGame().then(() => self.skipWaiting())))

self.addEventListener('activate', (event) => event.waitUntil(retireOldFiles().then(() => self.clients.claim())))

self.addEventListener('fetch', (event) => {
  const { request } = event
  const { host, origin } = new URL(request.url)
  if (request.method !== 'GET' || passesThrough(host)) return
  if (origin !== self.location.origin && request.url !== contentAddress) return event.respondWith(cacheFirst(request))
  const answering = fetch(request)
  // Kept also when it comes too late for this time.
  const keeping = answering.then((answer) => {
    silent = false
    return isSound(request, answer) ? keep(request, answer.clone()) : undefined
  })
  event.waitUntil(keeping.catch(() => {}))
  event.respondWith(networkFirst(request, answering))
})
