import type {} from 'vitest'
import type { TestProject } from 'vitest/node'
import { serveBuild } from '../pageDriver.js'

declare module 'vitest' {
  export interface ProvidedContext {
    address: string
  }
}

/** Starts one server for all browser tests. */
export default async function serve(project: TestProject) {
  const { address, close } = await serveBuild()
  project.provide('address', address)
  return close
}
