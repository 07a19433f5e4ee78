/*
 * Calls the bootstrapper's static handlers directly to check that the start function runs only
 * when its conditions are met. The state is static and outlives a test, so it is reset before each
 * run.
 */
import { OxBootstrapper } from './bootstrapper';
import { containerGlobals } from './container';

describe('OxBootstrapper', () => {
  afterEach(() => {
    // Left in place, it would make the next test run as if in the container.
    delete containerGlobals().cordova;
  });

  function reset(start: () => void): void {
    Object.assign(OxBootstrapper.state, {
      contentLoaded: false,
      deviceDetected: false,
      messages: ['Initializing application.'],
      bootstrapFn: start,
    });
  }

  it('starts once both the device and the page are ready, in either order', () => {
    // Any defined value counts as the container, so the page load alone starts nothing.
    containerGlobals().cordova = {};
    const start = vi.fn();

    reset(start);
    OxBootstrapper.onDeviceReady();
    expect(start).not.toHaveBeenCalled();
    OxBootstrapper.onLoad();
    expect(start).toHaveBeenCalledTimes(1);
    expect(OxBootstrapper.state.messages).toEqual([
      'Initializing application.',
      'The device is ready.',
      'Waiting for DOM to load.',
      'onLoad event is triggered.',
      'Bootstrapping Quarl Platform application.',
      'Application successfully bootstrapped.',
    ]);

    reset(start);
    OxBootstrapper.onLoad();
    expect(start).toHaveBeenCalledTimes(1);
    OxBootstrapper.onDeviceReady();
    expect(start).toHaveBeenCalledTimes(2);
  });

  it('starts at once when the page had loaded before', () => {
    // Makes initialize call onLoad synchronously instead of waiting for the event.
    vi.spyOn(document, 'readyState', 'get').mockReturnValue('complete');
    const start = vi.fn();
    reset(start);
    OxBootstrapper.initialize(start);
    expect(start).toHaveBeenCalledTimes(1);
  });
});
