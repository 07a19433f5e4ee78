import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxContextMenuListener } from './context-menu-listener';

describe('OxContextMenuListener', () => {
  const element = document.createElement('div');
  let asked: string[];
  let items: object[] | undefined;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const features = TestBed.inject(OxFeatureDetectionService);
    vi.spyOn(features, 'getFeatures').mockReturnValue({ platform: { os: 'iOS' } } as any);
    asked = [];
    items = [{ text: 'Copy' }];
  });

  afterEach(() => vi.useRealTimers());

  function attach(): () => void {
    return TestBed.inject(OxContextMenuListener).attach(element, {
      model: {},
      get contextMenuItems() {
        return items;
      },
      oxEventHandler: (eventId) => asked.push(eventId),
    });
  }

  function touch(name: string, x = 0): void {
    const event = new Event(name, { cancelable: true });
    element.dispatchEvent(Object.assign(event, { touches: [{ clientX: x, clientY: 0 }] }));
  }

  it.each([
    ['a short touch', 499, 0, 0],
    ['a long touch', 500, 3, 1],
    ['a long touch that moved', 600, 30, 0],
  ])('%s', (_name, time, way, count) => {
    const detach = attach();
    touch('touchstart');
    touch('touchmove', way);
    vi.advanceTimersByTime(time);
    touch('touchend');
    detach();
    expect(asked).toHaveLength(count);
  });

  it('leaves the browser its own menu where there are no entries', () => {
    const detach = attach();
    const ask = () => {
      const event = new Event('contextmenu', { cancelable: true });
      element.dispatchEvent(event);
      return event.defaultPrevented;
    };
    expect(ask()).toBe(true);
    items = undefined;
    expect(ask()).toBe(false);
    detach();
  });
});
