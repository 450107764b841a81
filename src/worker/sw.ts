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

/** A file is one whatever it is asked for, and hosts that send "Vary: Origin" would keep its copies apart. */
const addressOf = ({ url }: Request) => url.split('?')[0]

/** Some hosts answer with their page where a file is missing. Browsers take scripts and stylesheets only by their type. */
function isSound(request: Request, answer: Response) {
  const type = /\.(js|css)$/.test(addressOf(request)) ? /script|css/i : /^(?!text\/html)/i
  return answer.ok && (isPage(request) || type.test(answer.headers.get('content-type') ?? ''))
}

const copyAt = (address: string, cacheName?: string) => caches.match(address, { ignoreVary: true, cacheName }).catch(() => undefined)

/**
 * The hashed files that the game's page names; null for any other page, such as a login or a word about repairs. All
 * releases name their script like this, and so does the development server.
 */
async function gameFilesOf(page: Response): Promise<string[] | null> {
  const text = await page.clone().text()
  return /"\/(assets\/index-[^"/]+\.js|src\/main\.tsx)/.test(text) ? (text.match(/\/assets\/[^"]+/g) ?? []) : null
}

/** Something on its way: `arrived` when all of it is there, and `kept` when it is in the cache too, which may be full. */
interface Delivery {
  arrived: Promise<Response>
  kept: Promise<unknown>
}

/** The network has let a request wait, and has brought nothing since. */
let silent = false

/** Fails for whatever is no use: an error, another page in place of a file, a line that breaks off half-way. */
async function whole(request: Request, answering: Promise<Response>): Promise<Response> {
  const answer = await answering
  // A site that has moved says so: browsers follow.
  if (answer.type === 'opaqueredirect') return answer
  const body = isSound(request, answer) ? await answer.clone().blob() : null
  if (!body?.size) throw new Error(`${request.url} is missing`)
  silent = false
  return new Response(body, answer)
}

async function keep(address: string, answer: Response) {
  const copy = answer.clone()
  if (copy.ok) await (await caches.open(CACHE)).put(address, copy)
}

function receive(request: Request, answering = fetch(request)): Delivery {
  const arrived = whole(request, answering)
  return { arrived, kept: arrived.then((answer) => keep(addressOf(request), answer)) }
}

/**
 * What has come along with the newest page, under the page's own id and the file's address: that page needn't load it
 * again, and no other is served from here. If the worker ends meanwhile, it is loaded once more.
 */
const luggage = new Map<string, Promise<Response>>()

async function receiveFiles(paths: string[], visit: string): Promise<Delivery[]> {
  const requests = paths.map((path) => new Request(path))
  const copies = await Promise.all(requests.map((request) => copyAt(request.url, CACHE)))
  if (visit) luggage.clear()
  return requests
    .filter((_, i) => !copies[i])
    .map((request) => {
      const file = receive(request)
      if (visit) luggage.set(`${visit} ${request.url}`, file.arrived)
      return file
    })
}

/**
 * The game's page. Without its files a new one would lock the player out, so it arrives together with them where an older
 * game could start in its place. It is kept last, when they are all there: an update that breaks off leaves the old game
 * whole. Other pages at this address are shown, and not kept.
 */
function receivePage(request: Request, answering = fetch(request), visit = ''): Delivery {
  const page = whole(request, answering)
  const paths = page.then(gameFilesOf)
  const files = paths.then((paths) => receiveFiles(paths ?? [], visit))
  const arrived = files.then(async (files) => {
    if (await copyAt(PAGES[0])) await Promise.all(files.map((file) => file.arrived))
    return page
  })
  const kept = files.then(async (files) => {
    await Promise.all(files.map((file) => file.kept))
    if (!(await paths)) return
    for (const address of PAGES) await keep(address, await page)
    // Where files were missing, the old page may have been handed out, and still asks for its own.
    if (!files.length) await retireOldFiles()
  })
  return { arrived, kept }
}

async function storeGame() {
  // The page has just loaded the hashed ones, which never change: the browser's own copies will do, however old they are.
  const requests = SHELL.map((path) => new Request(path, { cache: path.startsWith('/assets/') ? 'force-cache' : 'default' }))
  await Promise.allSettled(requests.map((request) => receive(request).kept))
  await Promise.allSettled(Object.values(receivePage(new Request('/'))))
}

/** Does nothing until the page that is kept is this release's. */
async function retireOldFiles() {
  const cache = await caches.open(CACHE)
  const page = await cache.match('/', { ignoreVary: true })
  const files = page && (await gameFilesOf(page))
  if (!files?.every((path) => __HASHED_FILES__.includes(path))) return
  for (const name of await caches.keys()) if (name !== CACHE) await caches.delete(name)
  // Tiles stay, whatever release they are from: an old street is better than none. So do fonts, which hardly ever change:
  // a page of the old release that is still open asks for them only when it needs them.
  for (const request of await cache.keys()) {
    const { origin, pathname } = new URL(request.url)
    if (origin === self.location.origin && /^\/assets\/.*\.(js|css)$|\.apk$/.test(pathname) && !__HASHED_FILES__.includes(pathname))
      await cache.delete(request)
  }
}

/** An error must never replace a working copy, on the screen or in the cache. */
async function networkFirst(request: Request, answering: Promise<Response>, arrived: Promise<Response>): Promise<Response> {
  // Every visit gives it another chance, but only one.
  const patience = silent && request.mode !== 'navigate' ? 0 : PATIENCE_MS
  const late = new Promise<'late'>((over) => setTimeout(over, patience, 'late'))
  const outcome = await Promise.race([arrived.catch(() => 'missing'), late])
  if (outcome instanceof Response) return answering
  if (outcome === 'late') silent = true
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
  const { request, clientId, resultingClientId } = event
  const { host, origin } = new URL(request.url)
  // The phone app is large, and an old one is no use.
  if (request.method !== 'GET' || passesThrough(host) || addressOf(request).endsWith('.apk')) return
  if (origin !== self.location.origin && request.url !== contentAddress) return event.respondWith(cacheFirst(request))
  const address = addressOf(request)
  const brought = luggage.get(`${clientId} ${address}`)
  if (brought) {
    luggage.delete(`${clientId} ${address}`)
    return event.respondWith(brought)
  }
  const answering = fetch(request)
  const { arrived, kept } = PAGES.includes(address) ? receivePage(request, answering, resultingClientId) : receive(request, answering)
  // Kept also when it comes too late for this time.
  event.waitUntil(kept.catch(() => {}))
  event.respondWith(networkFirst(request, answering, arrived))
})
