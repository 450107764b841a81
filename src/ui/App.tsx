import type { ComponentChildren } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'
import { stageMedium } from '../game/run/starts.ts'
import { state } from '../game/state.ts'
import { world } from '../world/current.ts'
import type { Medium, Screen } from '../world/enums.ts'
import { currentPlace, onJourney, send, storyGoesOn } from './app/journey.ts'
import type { Place } from './app/screenMap.ts'
import { startUp } from './app/startUp.ts'
import { ShopScreen } from './garage/ShopScreen.tsx'
import { VehiclePicker } from './garage/VehiclePicker.tsx'
import { Hud } from './hud/Hud.tsx'
import { PausePanel } from './hud/PausePanel.tsx'
import { TouchBrake } from './hud/TouchBrake.tsx'
import { TutorialOverlay } from './hud/TutorialOverlay.tsx'
import { Icon } from './kit/Icon.tsx'
import { ScreenBoundary } from './kit/ScreenBoundary.tsx'
import { useMenuNav } from './kit/useMenuNav.ts'
import { useRefresh, useTranslate } from './kit/useRefresh.ts'
import { BootScreen } from './menus/BootScreen.tsx'
import { ModeBrief, StageBrief, TutorialBrief } from './menus/Briefs.tsx'
import { IntroScreen } from './menus/IntroScreen.tsx'
import { introSeen } from './menus/introSeen.ts'
import { ResultsScreen } from './menus/ResultsScreen.tsx'
import { SettingsScreen } from './menus/SettingsScreen.tsx'
import { StageSelectScreen } from './menus/StageSelectScreen.tsx'
import { SupportersScreen } from './menus/SupportersScreen.tsx'
import { TitleScreen } from './menus/TitleScreen.tsx'
import { GameTweaks } from './tweaks/GameTweaks.tsx'

const back = () => send('back')
const restart = () => send('restart')

const vehiclePicker = (storyMode: boolean, medium: Medium) => (
  <VehiclePicker
    storyMode={storyMode}
    medium={medium}
    onGo={(vehicleKey, armed) => send('pickVehicle', vehicleKey, armed)}
    onShop={(context) => send('shop', context)}
    onBack={back}
  />
)

/** The contents of each screen. A screen never opens another: it sends an event, and `screenMap.ts` decides where that leads. */
const views: Record<Screen, (place: Place) => ComponentChildren> = {
  boot: () => <BootScreen onDone={() => send('booted', introSeen())} />,
  intro: () => <IntroScreen onDone={() => send('done')} />,
  title: () => (
    <TitleScreen
      editorConfig={world.EDITOR_UI?.screens?.title}
      onPickMode={(mode) => send('pickMode', mode)}
      onSettings={() => send('settings')}
      onSupporters={() => send('supporters')}
      onShop={() => send('shop', null)}
    />
  ),
  stagepick: () => <StageSelectScreen onStart={(idx) => send('startStage', idx)} onBack={back} />,
  vehpick: ({ chosenMode, stageChoice }) => {
    const storyMode = chosenMode === 'story'
    return vehiclePicker(storyMode, storyMode && stageChoice ? stageMedium(world.STAGES[stageChoice.idx]) : 'land')
  },
  lanchapick: () => vehiclePicker(true, 'water'),
  brief: ({ stageChoice }) =>
    stageChoice && <StageBrief stage={world.STAGES[stageChoice.idx]} onGo={(armedBoosts) => send('go', { armedBoosts })} />,
  modebrief: ({ chosenMode }) => <ModeBrief mode={chosenMode === 'explore' ? 'explore' : 'arcade'} onGo={(choice) => send('go', choice)} />,
  tutbrief: () => <TutorialBrief onGo={() => send('go', {})} />,
  playing: () => (
    <>
      {/* The tutorial comes before the display, so that the display's tip can make way for the tutorial's arrow. */}
      {state.tutorial && <TutorialOverlay />}
      <Hud onPause={() => send('pause')} />
      <TouchBrake />
    </>
  ),
  paused: () => (
    <>
      <Hud />
      <PausePanel
        onResume={() => send('done')}
        onRestart={state.mode === 'tutorial' || state.mode === 'explore' ? null : restart}
        onSettings={() => send('settings')}
        onQuit={back}
      />
    </>
  ),
  over: () => (
    <ResultsScreen
      hasNext={storyGoesOn()}
      onAgain={restart}
      onNext={() => send('next')}
      onMenu={back}
      onContinue={() => send('continueRun')}
    />
  ),
  settings: ({ settingsOpener }) => (
    <SettingsScreen
      onBack={back}
      onTutorial={() => send('tutorial')}
      onSupporters={settingsOpener === 'title' ? () => send('supporters') : null}
    />
  ),
  supporters: () => <SupportersScreen onBack={back} />,
  shop: ({ shopContext }) => <ShopScreen ctx={shopContext} onBack={back} />,
}

/** These screens are shown at once. The others are menus that enter with an animation. */
const bare: Screen[] = ['boot', 'playing', 'paused']
/** These screens have no card that covers the window, so the town behind them is darkened. */
const overTown: Screen[] = ['stagepick', 'vehpick', 'lanchapick']

function RotateHint() {
  const t = useTranslate()
  return (
    <div class="rotate-overlay">
      <Icon name="phone" size={60} class="rotate-icon" />
      {t('rotate.body')}
    </div>
  )
}

/** The root component: the game's canvas, and the present screen over it. */
export function App() {
  const canvas = useRef<HTMLCanvasElement>(null)
  // This has to come before the start-up, which already changes the screen.
  useRefresh(onJourney)
  useLayoutEffect(() => startUp(canvas.current as HTMLCanvasElement), [])
  useMenuNav()

  const place = currentPlace()
  const { screen } = place
  const reload = (
    <button type="button" class="btn gold" onClick={() => location.reload()}>
      ↻
    </button>
  )
  return (
    <>
      <canvas id="game-canvas" ref={canvas} />
      {/* This lies outside the screens, so that the town stays blurred from one menu to the next. */}
      {screen !== 'boot' && screen !== 'playing' && <div class={`town-blur ${overTown.includes(screen) ? 'dark' : ''}`} />}
      <ScreenBoundary fallback={reload} key={screen}>
        <main class={bare.includes(screen) ? undefined : 'screen-anim'}>{views[screen](place)}</main>
      </ScreenBoundary>
      {/* This lies outside the screens, so that it isn't made anew by a pause. */}
      {(screen === 'playing' || screen === 'paused') && <GameTweaks />}
      <RotateHint />
    </>
  )
}
