/*
 * Joins page load and device readiness into a call of the start function. Each handler sets its
 * flag in the static state and checks the other's, so in the container the later of the two
 * triggers the start; elsewhere the load alone is enough. initialize has to come first, because
 * the initial start function does nothing.
 */
import { containerGlobals, containerReadyEvent, isInContainer } from './container';
import { focusPressed } from './focus-pressed';
import { hideGlances } from './hide-glances';
import { ignoreEarlyPresses } from './ignore-early-presses';

/**
 * Decides when the application may start: in the container once both the device and the page are
 * ready, in a browser once the page has loaded.
 */
export class OxBootstrapper {
  static readonly state = {
    contentLoaded: false,
    deviceDetected: false,
    messages: ['Initializing application.'],
    debugMode: false,
    bootstrapFn: (): void => undefined,
  };

  /** Keeps the start function and waits for the events that allow it to run. */
  static initialize(bootstrapFn: () => void): void {
    const debug = document.documentElement.getAttribute('ox-debug');
    this.state.debugMode = debug === '1' || debug === 'true';
    this.state.bootstrapFn = bootstrapFn;
    // These listeners go in before the application adds its own: a capture listener on the
    // document can hide an event only from listeners that are called after it.
    hideGlances();
    focusPressed();
    ignoreEarlyPresses();
    document.addEventListener(containerReadyEvent, () => this.onDeviceReady(), { once: true });
    if (document.readyState === 'complete') {
      this.onLoad();
    } else {
      window.addEventListener('load', () => this.onLoad(), { once: true });
    }
  }

  static onLoad(): void {
    this.state.contentLoaded = true;
    this.note('onLoad event is triggered.');
    // The device came first and could only note the wait, so the start falls to this handler. In a
    // container whose device isn't ready, neither branch runs and onDeviceReady starts later.
    if (this.state.deviceDetected) {
      this.doTheBootstrap();
    } else if (!isInContainer()) {
      this.note('No device detected, executing a manual bootstrap.');
      this.bootstrapApp();
    }
  }

  static onDeviceReady(): void {
    this.state.deviceDetected = true;
    this.note('The device is ready.');
    this.shrinkViewForKeyboard();
    this.bootstrapApp();
  }

  static bootstrapApp(): void {
    if (this.state.contentLoaded) {
      this.doTheBootstrap();
    } else {
      this.note('Waiting for DOM to load.');
    }
  }

  static doTheBootstrap(): void {
    this.state.contentLoaded = true;
    this.note('Bootstrapping Quarl Platform application.');
    this.state.bootstrapFn();
    this.note('Application successfully bootstrapped.');
    // Reached only when the start function returns without throwing.
    if (this.state.debugMode) {
      this.state.messages.forEach((message) => console.log(message));
    }
    if (isInContainer()) {
      document.addEventListener('touchend', closeKeyboardOutsideInputs);
    }
  }

  private static note(message: string): void {
    this.state.messages.push(message);
  }

  private static shrinkViewForKeyboard(): void {
    const keyboard = containerGlobals().Keyboard;
    if (keyboard?.shrinkView) {
      keyboard.shrinkView(true);
      window.addEventListener('keyboardDidShow', revealFocusedElement);
    }
  }
}

/** The soft keyboard stays open when a touch ends on plain content; taking the focus closes it. */
function closeKeyboardOutsideInputs(event: TouchEvent): void {
  // Touches that end on other elements, such as a field or a button, leave the focus alone.
  if ((event.target as Element | null)?.tagName === 'DIV') {
    (document.activeElement as HTMLElement | null)?.blur();
  }
}

function revealFocusedElement(): void {
  const focused = document.activeElement;
  const box = focused?.getBoundingClientRect();
  // The box is measured from the top of the window: at a height of 400, one from 380 to 420 is
  // scrolled to the centre, one from 100 to 140 stays.
  if (box && (box.top < 0 || box.bottom > window.innerHeight)) {
    focused!.scrollIntoView({ block: 'center' });
  }
}
