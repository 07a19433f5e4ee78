import { Location } from '@angular/common';
import type { LocationChangeEvent } from '@angular/common';
import { Injectable, NgZone, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
} from '@angular/router';
import { fromEvent } from 'rxjs';
import { OxOpenLayers } from './open-layers';

/** Where the router keeps, in an entry's state, the place of the entry in the browser's history. */
const placeKey = 'ɵrouterPageId';
/** The place of the spare entry beneath the first screen. */
const sparePlace = -1;

/**
 * Answers the browser's steps through its history before the router does. A step first closes what
 * lies over the screen; the browser is then sent back to the screen's entry, so that the steps
 * forward stay as they were.
 */
@Injectable({ providedIn: 'root' })
export class OxBrowserSteps {
  private readonly layers = inject(OxOpenLayers);
  private readonly location = inject(Location);
  private readonly router = inject(Router);
  /** The place of the screen on show. */
  private shownPlace: number;
  /** The place where the browser stands, which may be on its way to another screen. */
  private browserPlace: number;
  /** Whether the browser is being sent back to the screen on show. */
  private isReturning = false;
  /** Whether a screen has asked for the next step. */
  private isAskedFor = false;
  private hasSpareEntry = false;

  constructor() {
    // The page may start anew on what was the spare entry.
    this.shownPlace = this.browserPlace = Math.max(currentPlace() ?? 0, 0);
    setPlace(this.shownPlace);
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) {
        this.shownPlace = this.browserPlace = currentPlace()!;
        this.isReturning = false;
      } else if (isGivenUp(event)) {
        // The router sends the browser back itself.
        this.isReturning = currentPlace() !== this.shownPlace;
      }
    });
    const clicks = fromEvent(document, 'click', { capture: true }).pipe(takeUntilDestroyed());
    inject(NgZone).runOutsideAngular(() => clicks.subscribe(() => this.keepSpareEntry()));
  }

  /**
   * Goes back to the screen before, whatever is open; without one, to the first screen. Screens call
   * this and not `history.back()`, which would close what is open.
   */
  goBack(): void {
    if (!this.shownPlace) {
      void this.router.navigateByUrl('/', { replaceUrl: true });
      return;
    }
    this.isAskedFor = true;
    if (currentPlace() === this.shownPlace) {
      this.location.back();
    }
  }

  /** Answers a step of the browser; true when the router needn't hear of it. */
  answer({ type, state }: LocationChangeEvent): boolean {
    if (type !== 'popstate') {
      return false;
    }
    const { shownPlace } = this;
    const place = currentPlace();
    if (place === undefined) {
      // An address typed by hand makes an entry that the router could not find its way back from.
      setPlace(++this.browserPlace);
      return false;
    }
    this.browserPlace = place;
    if (!state || !this.router.navigated) {
      return false;
    }
    const navigation = this.router.currentNavigation();
    if (place === shownPlace && (this.isReturning || !navigation)) {
      this.isReturning = false;
      if (this.isAskedFor) {
        this.location.back();
      }
      return true;
    }
    if (this.isAskedFor) {
      this.isAskedFor = false;
      return false;
    }
    if (this.layers.dismissTopmost() || this.isReturning) {
      if (navigation) {
        // It waits for the answer to a question, which has been closed.
        navigation.abort();
      } else {
        this.isReturning = true;
        this.location.historyGo(place < shownPlace ? 1 : -1);
      }
      return true;
    }
    if (place === sparePlace) {
      this.location.back();
      return true;
    }
    return false;
  }

  /**
   * Puts a copy of the first entry beneath it. Without one, a step back from the first screen would
   * leave the application with whatever is open. Browsers accept it only once the user has clicked.
   */
  private keepSpareEntry(): void {
    const place = currentPlace();
    const isNeeded = place === sparePlace || (place === 0 && !this.hasSpareEntry);
    if (isNeeded && this.shownPlace === 0 && !this.router.currentNavigation()) {
      setPlace(sparePlace);
      history.pushState({ ...history.state, [placeKey]: 0 }, '');
      this.browserPlace = 0;
      this.hasSpareEntry = true;
    }
  }
}

function currentPlace(): number | undefined {
  return history.state?.[placeKey];
}

function setPlace(place: number): void {
  history.replaceState({ ...history.state, [placeKey]: place }, '');
}

/** Whether the router stays where it is, for another reason than a newer navigation. */
function isGivenUp(event: unknown): boolean {
  return (
    event instanceof NavigationError ||
    (event instanceof NavigationCancel &&
      (event.code === NavigationCancellationCode.GuardRejected ||
        event.code === NavigationCancellationCode.Aborted))
  );
}
