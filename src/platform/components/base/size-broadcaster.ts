import type { OxComponentSharedService } from './component-shared-service';

/** An observer that broadcasts the sizes of the elements it is given; none in an old web view. */
export function createSizeBroadcaster(
  eventName: string,
  shared: OxComponentSharedService,
): ResizeObserver | undefined {
  if (!shared.browserSupportsResizeObservers(window)) {
    return undefined;
  }
  const { oxEvents, zone } = shared;
  // Listeners lay out anew, which the browser doesn't allow while it reports sizes.
  return new ResizeObserver((entries) =>
    requestAnimationFrame(() =>
      zone.run(() => entries.forEach((entry) => oxEvents.broadcast(eventName, entry))),
    ),
  );
}
