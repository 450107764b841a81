// The steps of people on foot, one function for each way of moving.
import type { Movement, Pedestrian } from '../figures.ts'
import { stepSwimmer } from './baths.ts'
import { stepBeachPlayer } from './beachGames.ts'
import { followRoute } from './editorRoutes.ts'
import { stepFieldCrowd } from './fieldCrowds.ts'
import { alight, board } from './passengers.ts'
import { stroll } from './surfaceCrowds.ts'
import { stepPedestrian } from './walkers.ts'

const rest = (person: Pedestrian, dt: number) => {
  person.ph += 2 * dt
}

const movements: { [M in Movement]: (person: Pedestrian<M>, dt: number) => void } = {
  stand: rest,
  fish: rest,
  wait: rest,
  walk: stepPedestrian,
  stroll,
  follow(person, dt) {
    person.ph += 6 * dt
    followRoute(person, person.where, dt)
  },
  board,
  alight,
  cheer: stepFieldCrowd,
  swim: stepSwimmer,
  play: stepBeachPlayer,
}

export function stepPerson(person: Pedestrian, dt: number) {
  const step = movements[person.moves] as (person: Pedestrian, dt: number) => void
  step(person, dt)
}
