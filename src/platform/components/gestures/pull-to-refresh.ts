import { Directive, Input } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { fromEvent, merge, takeUntil, takeWhile } from 'rxjs';
import type { Observable } from 'rxjs';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';
import { pressTime } from './gesture-recognizer';
import { gestureStrings } from './gesture-strings';

export interface OxPullToRefreshModel extends OxDirectiveModel {
  /** Brings the screen up to date. */
  oxOnRefresh?(): void;
  /** The least pull, in pixels, that shows the indicator. */
  distThreshold?: number;
  /** The time from the end of the pull to the refresh, in milliseconds. */
  refreshTimeout?: number;
}

const indicatorClass = 'ox-pull-to-refresh';

/**
 * Refreshes a screen when its content is pulled down at the top, or the free space beneath it in a
 * positioned parent.
 */
@Directive({ selector: '[oxPullToRefresh]', host: { class: 'ox-pull-area' } })
export class OxPullToRefresh
  extends OxBaseDirective<OxPullToRefreshModel>
  implements AfterViewInit
{
  private indicator?: HTMLElement;
  private isVisible = false;
  private refreshTimer?: ReturnType<typeof setTimeout>;

  @Input('oxPullToRefresh')
  set pullModel(model: OxPullToRefreshModel | '' | null | undefined) {
    if (model) {
      this.setModel(model);
    }
  }

  override getDefaultModel(): OxPullToRefreshModel {
    return {
      objectName: 'OxPullToRefresh',
      configKey: 'ox-pull-to-refresh',
      oxOnRefresh: () => undefined,
      distThreshold: 10,
      refreshTimeout: 500,
    };
  }

  ngAfterViewInit(): void {
    this.oxComponentShared.zone.runOutsideAngular(() => {
      const touches = touchesOf(this.elementReference.nativeElement, 'touchstart');
      this.subs.sink = touches.subscribe((event) => this.begin(event));
    });
  }

  override ngOnDestroy(): void {
    clearTimeout(this.refreshTimer);
    this.show(false);
    super.ngOnDestroy();
  }

  /** Follows a finger that comes down at the top, for as long as it may be pulling. */
  private begin({ target, timeStamp, touches }: TouchEvent): void {
    const [start] = touches;
    this.subs.unsubscribe('finger');
    this.end();
    if (touches.length > 1 || !this.isAtTop(target)) {
      return;
    }
    // One that has pressed long selects, and others may drag something.
    const mayPull = (event: TouchEvent) =>
      this.isVisible ||
      (event.timeStamp - timeStamp < pressTime && !event.defaultPrevented && this.isAtTop(target));
    // What was touched hears of the finger to its end, even if it has left the page meanwhile.
    const moves = touchesOf(target!, 'touchmove').pipe(
      takeUntil(merge(touchesOf(target!, 'touchend'), touchesOf(target!, 'touchcancel'))),
      takeWhile(mayPull),
    );
    const finger = moves.subscribe({
      next: (event) => this.follow(start, event.touches[0]),
      complete: () => this.end(),
    });
    this.subs.add(finger, 'finger');
  }

  private follow(start: Touch, now: Touch): void {
    const down = now.clientY - start.clientY;
    const isDownward = down > Math.abs(now.clientX - start.clientX);
    if (!this.isVisible && isDownward && down >= this.getModel().distThreshold!) {
      this.show(true);
    }
  }

  private end(): void {
    if (this.isVisible && this.refreshTimer === undefined) {
      this.refreshTimer = setTimeout(() => {
        this.refreshTimer = undefined;
        this.show(false);
        this.oxComponentShared.zone.run(() => this.getModel().oxOnRefresh?.());
      }, this.getModel().refreshTimeout);
    }
  }

  /** Whether neither the shell's content nor anything below the finger is scrolled. */
  private isAtTop(target: EventTarget | null): boolean {
    const content = document.querySelector('.ox-shell-container > .ox-content');
    const host = this.elementReference.nativeElement;
    let element = target instanceof Element ? target : null;
    while (element && element !== host.parentElement) {
      if (element.scrollTop > 0) {
        return false;
      }
      element = element.parentElement;
    }
    return (content?.scrollTop ?? 0) <= 0;
  }

  private show(isVisible: boolean): void {
    this.isVisible = isVisible;
    if (isVisible) {
      // Not before: a host that a template brings in has no parent while it is being made.
      this.indicator ??= this.findIndicator();
    }
    if (this.indicator) {
      this.indicator.style.display = isVisible ? 'block' : 'none';
    }
  }

  private findIndicator(): HTMLElement {
    const host = this.elementReference.nativeElement;
    return (
      host.parentElement!.querySelector<HTMLElement>(`.${indicatorClass}`) ?? createIndicator(host)
    );
  }
}

function touchesOf(target: EventTarget, name: string): Observable<TouchEvent> {
  return fromEvent<TouchEvent>(target, name, { passive: true });
}

function createIndicator(host: HTMLElement): HTMLElement {
  const indicator = document.createElement('div');
  const icon = document.createElement('i');
  indicator.className = indicatorClass;
  indicator.setAttribute('role', 'status');
  icon.className = 'mdi mdi-68px mdi-spin mdi-loading';
  indicator.append(icon, gestureStrings.refreshing);
  host.before(indicator);
  return indicator;
}
