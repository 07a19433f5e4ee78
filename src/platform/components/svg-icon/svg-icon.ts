/*
 * Fetches the text of an SVG file and puts the parsed drawing into the template's span, where CSS
 * can colour it. The first load starts once the view is ready, and a later change of the file, the
 * icon id or the title starts another. A failed load is logged and tried again after the
 * connectivity service reports that the server may be back. The load and the wait are both kept in
 * `subs` under a name.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Input,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { delay, take } from 'rxjs';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { OxDesignableComponent } from '../base/designable-component';
import type { OxDesignableModel } from '../base/designable-component';
import { ModelField } from '../base/model-field';
import { readSvg } from './read-svg';
import { OxSvgIconService } from './svg-icon-service';

export interface OxSvgIconModel extends OxDesignableModel {
  /** The address of an SVG file among the application's assets. */
  fileName?: string;
  /** The name of a picture in "assets/img"; `fileName` goes before it. */
  iconId?: string;
  /** "ox-svg-color" for dark surfaces, "ox-svg-color-inverted" for light ones. */
  colorClass?: string;
  title?: string;
}

/**
 * The title is here because `draw` writes it into the drawing. `colorClass` is not, since the
 * template binds it to the span and no new drawing is needed.
 */
const loadingFields = new Set(['fileName', 'iconId', 'title']);
const usualSize = '24';
/** How long a network that is back may still refuse requests, in milliseconds. */
const settlingTime = 1000;

/** Draws an SVG file inline, so that styles can colour it. */
@Component({
  selector: 'ox-svg-icon',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `<span #root class="ox-svg-root" [class]="colorClass"></span>`,
  styles: `
    .ox-svg-root {
      display: grid;
      place-items: center;
      height: 100%;
    }

    .ox-svg-root svg {
      fill: currentColor;
    }

    .ox-svg-color {
      color: var(--ox-color-on-rail);
    }

    .ox-svg-color-inverted {
      margin: 4px 4px 4px 10px;
      color: var(--ox-color-text);
    }

    .ox-home .ox-svg-color-inverted {
      color: var(--ox-color-accent);
    }
  `,
})
export class OxSvgIcon extends OxDesignableComponent<OxSvgIconModel> implements AfterViewInit {
  @Input() @ModelField() fileName?: string;
  @Input() @ModelField() iconId?: string;
  @Input() @ModelField() title?: string;
  @Input() @ModelField() colorClass?: string;

  @ViewChild('root', { static: true }) private readonly root!: ElementRef<HTMLElement>;
  private readonly connectivity = inject(OxConnectivityService);
  private readonly oxSvgIconService = inject(OxSvgIconService);

  override getDefaultModel(): Partial<OxSvgIconModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxSvgIcon',
      configKey: 'ox-svg-icon',
      fileName: '',
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.load();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Before the view is ready a change needs no load of its own: `ngAfterViewInit` loads with
    // whatever the model holds by then.
    if (this.ngAfterViewInitCompleted && loadingFields.has(key)) {
      this.load();
    }
  }

  private load(): void {
    const { fileName, iconId } = this.model;
    // `fileName` wins, and an empty one falls through to `iconId`: the id "save" gives
    // "./assets/img/save.svg".
    const address = fileName || (iconId ? `./assets/img/${iconId}.svg` : '');
    // A later load takes the place of one that is still under way.
    this.subs.add(
      this.oxSvgIconService.load(address).subscribe({
        next: (text) => this.draw(readSvg(text)),
        error: (error: unknown) => {
          this.oxComponentShared.oxLog.error(`The icon "${address}" could not be loaded.`, error);
          this.loadLater();
        },
      }),
      'load',
    );
  }

  /** A button may have nothing else that its user sees. */
  private loadLater(): void {
    // `take(1)` ends the wait at the first signal, so one failure leads to one new try, a second
    // after that signal. If this fails too, `load` comes back here and waits again.
    this.subs.add(
      this.connectivity.serverMayBeBack
        .pipe(take(1), delay(settlingTime))
        .subscribe(() => this.load()),
      'loadLater',
    );
  }

  private draw(drawing: SVGElement | undefined): void {
    const { title } = this.model;
    // Text that yields no drawing leaves the previous picture in place.
    if (!drawing) {
      return;
    }
    // Sizes in the file are kept and missing ones filled in: an SVG with just a width of 32 gets a
    // height of 24.
    for (const side of ['width', 'height']) {
      if (!drawing.hasAttribute(side)) {
        drawing.setAttribute(side, usualSize);
      }
    }
    // `:scope > title` reaches the title of the drawing itself, not those of shapes deeper inside.
    // Without a title the icon is decoration, and screen readers skip it.
    if (title) {
      drawing
        .querySelectorAll(':scope > title')
        .forEach((element) => (element.textContent = title));
    } else {
      drawing.setAttribute('aria-hidden', 'true');
    }
    // Replacing the children, rather than appending, keeps a reload from leaving two drawings side
    // by side.
    this.root.nativeElement.replaceChildren(drawing);
  }
}
