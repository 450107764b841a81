// The shapes of everything that moves, in px around the thing's own point: x to the right or forward, y down.
import type { ActorForm } from './actorTypes.ts'
import { animals } from './forms/animals.ts'
import { boats } from './forms/boats.ts'
import { cargo } from './forms/cargo.ts'
import { coin } from './forms/coin.ts'
import { estuary } from './forms/estuary.ts'
import { people } from './forms/people.ts'
import { train } from './forms/train.ts'

export const forms: Readonly<Record<string, ActorForm>> = { ...people, ...animals, ...boats, ...estuary, ...train, ...coin, ...cargo }
