import { cpSync, existsSync, readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { build, defineConfig, type Plugin } from 'vite'
import { defaultContent } from './src/assets/defaultContent.ts'
import designTokens from './src/assets/designTokens.json' with { type: 'json' }

const root = import.meta.dirname
const tiles = join(root, 'src/world/tiles')

/** A stylesheet that declares the design tokens of `designTokens.json` on the root element. */
function tokenSheet(): Plugin {
  const id = 'virtual:design-tokens.css'
  return {
    name: 'design-tokens',
    resolveId: (source) => (source === id ? `\0${id}` : undefined),
    load: (resolved) =>
      resolved === `\0${id}`
        ? `:root {\n${designTokens.tokens.map((token) => `  ${token.css}: ${token.default};`).join('\n')}\n}\n`
        : undefined,
  }
}

/** Puts the first picture's styles into the page, and the link to all others at its end, so that the picture needn't wait. */
function firstPicture(): Plugin {
  const deep = designTokens.tokens.find(({ id }) => id === 'deep')?.default
  return {
    name: 'first-picture',
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const styles = `<style>:root { --deep: ${deep}; }\n${readFileSync(join(root, 'src/ui/css/first.css'), 'utf8')}</style>`
        const [link = ''] = /^ *<link rel="stylesheet".*\n/m.exec(html) ?? []
        return html.replace(link, '').replace('</head>', `${styles}\n</head>`).replace('</body>', `${link}</body>`)
      },
    },
  }
}

/** Serves and copies the map's tiles without bundling them, since the game fetches them one by one from /tiles/. */
function mapTiles(): Plugin {
  let outDir = ''
  return {
    name: 'map-tiles',
    configResolved(config) {
      outDir = join(root, config.build.outDir)
    },
    configureServer(server) {
      server.middlewares.use('/tiles', (request, response) => {
        const name = /^\/(\d+_\d+\.json)/.exec(request.url ?? '')?.[1]
        const path = name && join(tiles, name)
        if (!path || !existsSync(path)) {
          response.statusCode = 404
          return response.end()
        }
        response.setHeader('Content-Type', 'application/json')
        response.end(readFileSync(path))
      })
    },
    writeBundle() {
      cpSync(tiles, join(outDir, 'tiles'), { recursive: true, filter: (path) => !path.endsWith('manifest.json') })
    },
  }
}

/** Builds the offline worker. It needs the names of the files for a first start without a network, and those of all files. */
async function workerScript(entryFiles: string[], hashedFiles: string[]): Promise<string> {
  const result = await build({
    configFile: false,
    root,
    logLevel: 'error',
    define: { __ENTRY_FILES__: JSON.stringify(entryFiles), __HASHED_FILES__: JSON.stringify(hashedFiles) },
    build: { write: false, lib: { entry: join(root, 'src/worker/sw.ts'), formats: ['iife'], name: 'offline' } },
  })
  const [{ output }] = result as { output: { code: string }[] }[]
  return output[0].code
}

function offlineWorker(): Plugin {
  // "/sw" has no extension, and browsers only register a worker that is sent as a script.
  const asScript = (request: { url?: string }, response: { setHeader: (name: string, value: string) => void }) => {
    if (request.url?.split('?')[0] !== '/sw') return false
    response.setHeader('Content-Type', 'text/javascript')
    return true
  }
  return {
    name: 'offline-worker',
    configureServer(server) {
      server.middlewares.use(async (request, response, next) => {
        if (!asScript(request, response)) return next()
        response.end(await workerScript([], []))
      })
    },
    configurePreviewServer(server) {
      server.middlewares.use((request, response, next) => {
        asScript(request, response)
        next()
      })
    },
    async generateBundle(_options, bundle) {
      const needed = new Set<string>()
      for (const file of Object.values(bundle)) {
        if (file.type === 'chunk' ? file.isEntry : /\.css$|-latin-\d+-normal.*\.woff2$/.test(file.fileName)) needed.add(file.fileName)
      }
      // Imported scripts are added while the loop runs, so that their own imports are added too.
      for (const name of needed) {
        const file = bundle[name]
        if (file.type === 'chunk') for (const imported of file.imports) needed.add(imported)
      }
      const paths = (names: Iterable<string>) => [...names].map((name) => `/${name}`).sort()
      const source = await workerScript(paths(needed), paths(Object.keys(bundle).filter((name) => name.startsWith('assets/'))))
      this.emitFile({ type: 'asset', fileName: 'sw', source })
    },
  }
}

/** Adds `content.json`, with which the publisher changes a running site. */
function contentDocument(): Plugin {
  let source = ''
  return {
    name: 'content-document',
    configResolved({ env }) {
      source = JSON.stringify(defaultContent(env.VITE_TIPPING_PAGE ?? ''), null, 2)
    },
    configureServer(server) {
      server.middlewares.use('/content.json', (_request, response) => {
        response.setHeader('Content-Type', 'application/json')
        response.end(source)
      })
    },
    generateBundle() {
      this.emitFile({ type: 'asset', fileName: 'content.json', source })
    },
  }
}

/** Adds the full licences of all packages in the site, since a copy of the site is also a copy of them. */
function licences(): Plugin {
  const folderOf = (path: string) => /^.*node_modules[\\/](?:@[^\\/]+[\\/])?[^\\/]+/.exec(path)?.[0]
  const licenceOf = (folder: string) => {
    const { name, version } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'))
    const file = readdirSync(folder).find((entry) => /^licen[cs]e/i.test(entry))
    if (!file) throw new Error(`${name} goes into the site, but its package holds no licence: ${folder}`)
    return `${name} ${version}\n\n${readFileSync(join(folder, file), 'utf8').trim()}\n`
  }
  return {
    name: 'licences',
    generateBundle(_options, bundle) {
      const sources = Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? file.moduleIds : file.originalFileNames))
      const folders = new Set(sources.flatMap((path) => folderOf(resolve(root, path)) ?? []))
      const texts = [...folders].sort().map(licenceOf)
      // Hosts send texts without naming their encoding. Browsers recognise UTF-8 by this mark.
      const source = `\uFEFF${texts.join(`\n${'='.repeat(80)}\n\n`)}`
      this.emitFile({ type: 'asset', fileName: 'licenses.txt', source })
    },
  }
}

/** Adds the file `CNAME`, from which some hosts read the site's domain. */
function siteDomain(): Plugin {
  let domain = ''
  return {
    name: 'site-domain',
    configResolved(config) {
      domain = config.env.VITE_SITE_DOMAIN ?? ''
    },
    generateBundle() {
      if (domain) this.emitFile({ type: 'asset', fileName: 'CNAME', source: `${domain}\n` })
    },
  }
}

export default defineConfig({
  plugins: [tokenSheet(), firstPicture(), mapTiles(), offlineWorker(), contentDocument(), licences(), siteDomain()],
  oxc: { jsx: { runtime: 'automatic', importSource: 'preact' } },
  build: {
    target: ['chrome111', 'safari16.4', 'firefox113'],
    assetsInlineLimit: 0,
    chunkSizeWarningLimit: 4000,
    // The world's manifest has a file of its own: it's as large as the program, and changes at other times.
    rolldownOptions: { output: { codeSplitting: { groups: [{ name: 'manifest', test: /tiles\/manifest\.json/ }] } } },
  },
  server: { watch: { ignored: ['**/src/world/tiles/*_*.json'] } },
})
