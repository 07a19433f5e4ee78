import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  NgZone,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { AfterViewInit, OnChanges, OnDestroy, OnInit, SimpleChanges } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, take } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { GestureRecognizer } from '@platform/components/gestures/gesture-recognizer';
import type { OxGestureEvent } from '@platform/components/gestures/gesture-recognizer';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { ViewerEvents } from '@client/data/client-events';
import { userPreferences } from '@client/data/constants/user-preferences';
import { VyrEventService } from '@client/data/event-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { Page } from '@client/data/records/document-records';
import { FileEndpoint } from '@client/data/server/file-endpoint';
import { appStrings } from '@client/strings/app-strings';
import { OpenDocument } from '../open-document';
import { Waiting } from '../waiting';
import { drawPage, largestZoom, scaleToFit } from './page-drawing';
import type { PageFit, Scale } from './page-drawing';

export type Point = OxGestureEvent['center'];

/**
 * A page as the server draws it, fetched when it comes into sight. Two fingers zoom it, a tap ends
 * that, and a long press asks for the rotate bar.
 */
@Component({
  selector: 'app-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, Waiting],
  templateUrl: './app-page.html',
  styleUrl: './app-page.scss',
})
export class AppPage implements OnInit, AfterViewInit, OnChanges, OnDestroy {
  readonly page = input.required<Page>();
  readonly versionId = input.required<string>();
  /** 0, 90, 180 or 270 degrees. */
  readonly rotation = input(0);

  /** What the pages scroll in. */
  readonly area = input.required<HTMLElement>();

  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');

  protected readonly strings = appStrings;
  protected state: 'waiting' | 'shown' | 'failed' = 'waiting';
  protected name = '';
  private picture!: HTMLImageElement;
  private scale: Scale = { x: 1, y: 1 };
  /** The scale at which the page was fitted last. */
  private fittedScale = this.scale;
  private defaultFit: PageFit = 'window';
  private currentFit: PageFit = 'window';
  private isPinched = false;
  /** What a pinch began with, and the point of the page that stays between the fingers. */
  private pinch?: { scale: Scale; point: Point };
  private recognizer?: GestureRecognizer;
  private sight?: IntersectionObserver;
  private readonly connectivity = inject(OxConnectivityService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(OpenDocument);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(VyrEventService);
  private readonly files = inject(FileEndpoint);
  private readonly preferences = inject(UserPreferenceService);
  private readonly zone = inject(NgZone);

  ngOnInit(): void {
    const { PageNumber } = this.page();
    this.name = `${appStrings.pageLocation} ${PageNumber}`;
    this.picture =
      this.document.firstPage.take(this.versionId(), this.truePageNumber) ?? new Image();
    Object.assign(this.picture, {
      id: `page${PageNumber}`,
      alt: this.name,
      draggable: false,
      onload: () => this.showPicture(),
      onerror: () => this.showFailure(),
    });
    const { complete, naturalWidth, src } = this.picture;
    if (naturalWidth) {
      this.state = 'shown';
    } else if (src && complete) {
      this.showFailure();
    }
  }

  ngAfterViewInit(): void {
    this.frame().nativeElement.append(this.picture);
    if (this.state === 'shown') {
      this.fitDefault();
    }
    this.zone.runOutsideAngular(() => {
      this.recognizer = new GestureRecognizer(this.frame().nativeElement, (event) =>
        this.answerGesture(event),
      );
      if (!this.picture.src) {
        this.loadInSight();
      }
    });
  }

  ngOnChanges({ rotation }: SimpleChanges): void {
    if (rotation && !rotation.firstChange) {
      this.fitDefault();
    }
  }

  ngOnDestroy(): void {
    this.recognizer?.destroy();
    this.sight?.disconnect();
  }

  /** Whether the page isn't in its user's usual size. */
  get isZoomed(): boolean {
    return this.isPinched || this.currentFit !== this.defaultFit;
  }

  /** Fits the page as the user prefers it, and ends every zoom. */
  fitDefault(): void {
    // A user who has never chosen a fit has not chosen "width" either, which the preference assumes.
    this.defaultFit = this.preferences.read(userPreferences.zoomLevel, 'window');
    this.isPinched = false;
    this.fit(this.defaultFit);
  }

  /** Fits the page in another way, until it is fitted as the user prefers it. */
  zoomTo(fit: PageFit): void {
    this.isPinched = false;
    this.fit(fit);
  }

  /**
   * Fits the page into an area of another size, or as the user prefers it once that is known, unless
   * the user has zoomed it.
   */
  fitAgain(): void {
    if (!this.isZoomed) {
      this.fitDefault();
    } else if (!this.isPinched) {
      this.fit(this.currentFit);
    }
  }

  /** The point of the page below one of the screen, in parts of its width and height. */
  findPoint({ x, y }: Point): Point {
    const { left, top, width, height } = this.frame().nativeElement.getBoundingClientRect();
    return { x: (x - left) / width, y: (y - top) / height };
  }

  /** Brings a point of the page to one of the screen. */
  scrollTo(point: Point, { x, y }: Point): void {
    const { left, top, width, height } = this.frame().nativeElement.getBoundingClientRect();
    this.area().scrollBy(left + point.x * width - x, top + point.y * height - y);
  }

  private get truePageNumber(): number {
    return this.page().TruePageNumber ?? 1;
  }

  private loadInSight(): void {
    this.sight = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) {
        this.sight?.disconnect();
        this.zone.run(() => this.loadPicture());
      }
    });
    this.sight.observe(this.element);
  }

  /** Fetches the picture, also after a failure. The address serves only once. */
  protected loadPicture(): void {
    this.state = 'waiting';
    this.picture.src = this.files.pageImage(this.versionId(), this.truePageNumber);
  }

  private showPicture(): void {
    this.state = 'shown';
    this.fitDefault();
  }

  /** Says so in place of the picture, and tries again by itself once the server may be back. */
  private showFailure(): void {
    this.state = 'failed';
    this.connectivity.serverMayBeBack
      .pipe(
        take(1),
        filter(() => this.state === 'failed'),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe(() => this.loadPicture());
  }

  private fit(fit: PageFit): void {
    const { naturalWidth: width, naturalHeight: height } = this.picture;
    const { clientWidth, clientHeight } = this.area();
    const area = { width: clientWidth, height: clientHeight };
    this.currentFit = fit;
    this.scale = scaleToFit({ width, height }, this.rotation(), area, fit) ?? this.scale;
    this.fittedScale = this.scale;
    this.draw();
  }

  /** Writes the styles itself: a pinch draws many times a second, outside Angular's zone. */
  private draw(): void {
    const { picture } = this;
    const size = { width: picture.naturalWidth, height: picture.naturalHeight };
    const { width, height, transform } = drawPage(size, this.rotation(), this.scale);
    picture.style.transform = transform;
    Object.assign(this.frame().nativeElement.style, { width: `${width}px`, height: `${height}px` });
  }

  // Gestures

  private answerGesture(event: OxGestureEvent): void {
    switch (event.type) {
      case 'pinchstart':
        this.zone.run(() => this.reportAsViewed());
        this.isPinched = true;
        this.pinch = { scale: this.scale, point: this.findPoint(event.center) };
        break;
      case 'pinchmove':
        this.followPinch(event);
        break;
      case 'pinchend':
      case 'pinchcancel':
        this.pinch = undefined;
        break;
      case 'tap':
        this.zone.run(() => this.endZoom(event));
        break;
      case 'press':
        this.zone.run(() => {
          this.reportAsViewed();
          this.events.broadcast(ViewerEvents.DisplayRotatePages, this.isZoomed);
        });
    }
  }

  private followPinch({ center, scale }: OxGestureEvent): void {
    const { fittedScale, pinch } = this;
    if (pinch) {
      const factor = Math.min(scale, (largestZoom * fittedScale.x) / pinch.scale.x);
      this.scale = { x: pinch.scale.x * factor, y: pinch.scale.y * factor };
      this.draw();
      this.scrollTo(pinch.point, center);
    }
  }

  private endZoom({ center }: OxGestureEvent): void {
    if (this.isPinched) {
      const point = this.findPoint(center);
      this.isPinched = false;
      this.fitAgain();
      this.scrollTo(point, center);
    }
    this.reportAsViewed();
  }

  private reportAsViewed(): void {
    this.events.broadcast(ViewerEvents.UpdatePageNum, this.page().PageNumber);
  }
}
