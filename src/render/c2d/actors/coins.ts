import { coinPalettes } from '../../../assets/actors.ts'
import type { CoinPalette } from '../../../assets/actorTypes.ts'
import { ArtRegistry } from '../../../assets/artRegistry.ts'
import { own } from '../../../basics/own.ts'
import type { StreetCoin } from '../../../game/state.ts'
import { type Ctx, drawing } from '../drawing.ts'
import { cameraRotation } from '../view.ts'
import { drawForm } from './drawActor.ts'

type Coin = Pick<StreetCoin, 'x' | 'y' | 't' | 'silver' | 'coinType'> & { palette?: CoinPalette }

/** The colours of a coin. The map editor may name any type; unknown ones look like ordinary coins. */
function coinPalette({ palette, coinType, silver }: Coin): CoinPalette {
  return palette ?? own(coinPalettes, coinType) ?? (silver ? coinPalettes.silver : coinPalettes.gold)
}

export function paintCoin(ctx: Ctx, coin: Coin, clockMs: number) {
  const { form = 'coin', rim, face, mark, r } = coinPalette(coin)
  const fontBase = coin.silver ? 11 : 9
  const rotation = 0 - cameraRotation()
  drawForm(ctx, ArtRegistry, form, {
    x: coin.x,
    y: coin.y,
    rotation,
    phase: coin.t || 0,
    timeMs: clockMs,
    radius: r,
    fontBase,
    rim,
    face,
    mark,
  })
}

export const drawCoin = (coin: Coin, t: number) => paintCoin(drawing.currentContext, coin, t * 1000)
