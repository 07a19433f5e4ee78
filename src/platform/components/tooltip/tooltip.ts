/*
 * Listens on the area around its content and opens a popup for the element that matches `filter`,
 * on hover, keyboard focus, tap or click. While an element is hovered its title attribute is taken
 * off and remembered, and `endHover` has to put it back. The ways in meet in `show`, which closes
 * the present tooltip first, so there is one at a time. The listeners run outside the Angular
 * zone, and `show` and `hide` enter it again.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Injector,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, ElementRef } from '@angular/core';
import { OxPosition } from '@platform/core/enums/shell-enums';
import type { OxPopupSide } from '@platform/kit/popup/popup-placement';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxDesignableComponent } from '../base/designable-component';
import type { OxDesignableModel } from '../base/designable-component';
import { ModelField } from '../base/model-field';
import { menuStrings } from '../menu/menu-strings';

export interface OxToolTipModel extends OxDesignableModel {
  /** The elements inside the content that have a tooltip. */
  filter?: string;
  /** "hover", "click", or anything else for none but by `toggle`. */
  showOn?: string;
  /** Whether the tooltip has a close button and stays until it is closed. */
  closable?: boolean;
  disableTooltip?: boolean;
  position?: 'top' | 'bottom' | 'left' | 'right';
  /** Both are given the element as `anchor` and its title as `title`. */
  titleTemplate?: TemplateRef<unknown>;
  tooltipTemplate?: TemplateRef<unknown>;
  /** The element at which `toggle` opens the tooltip. */
  toggle?: HTMLElement;
}

/**
 * "top" has no entry; it gets "above" from the fallback in `show`, as does a missing position.
 */
const sides: Partial<Record<string, OxPopupSide>> = {
  [OxPosition.Bottom]: 'below',
  [OxPosition.Left]: 'left',
  [OxPosition.Right]: 'right',
};

/** What a tap is meant for. */
const controls = 'a, button, input, select, textarea, [tabindex]';

/** How long the pointer rests on an element before its tooltip shows, in milliseconds. */
const hoverDelay = 300;

/** Shows tooltips for the elements of its content, by default for those with a title. */
@Component({
  selector: 'ox-tooltip',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet],
  template: `
    <div
      #oxComponentTopElement
      #area
      class="ox-component-top-element ox-tooltip-area"
      [class.ox-tooltip-disabled]="disableTooltip"
    >
      <ng-content />
    </div>
    <ng-template #bubble let-title="title" let-anchor="anchor">
      <div role="tooltip" class="ox-tooltip-content">
        @if (model.titleTemplate) {
          <div class="ox-tooltip-title">
            <ng-container
              [ngTemplateOutlet]="model.titleTemplate"
              [ngTemplateOutletContext]="{ $implicit: anchor, anchor, title }"
            />
          </div>
        }
        @if (model.tooltipTemplate) {
          <ng-container
            [ngTemplateOutlet]="model.tooltipTemplate"
            [ngTemplateOutletContext]="{ $implicit: anchor, anchor, title }"
          />
        } @else {
          {{ title }}
        }
      </div>
      @if (closable) {
        <button
          type="button"
          class="ox-tooltip-close"
          [attr.aria-label]="strings.close"
          (click)="hide()"
        >
          <i class="mdi mdi-close" aria-hidden="true"></i>
        </button>
      }
    </ng-template>
  `,
  styles: `
    ox-popup-surface.ox-tooltip-popup {
      flex-direction: row;
      border-color: transparent;
      border-radius: var(--ox-radius-small);
      background: var(--ox-color-rail);
      color: var(--ox-color-on-rail);
      font-size: var(--ox-font-size-small);
    }

    .ox-tooltip-content {
      max-width: 320px;
      padding: 6px 10px;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }

    .ox-tooltip-title {
      font-weight: 600;
    }

    .ox-tooltip-close {
      align-self: flex-start;
      min-width: 32px;
      min-height: 32px;
      border: 0;
      background: none;
      color: inherit;
      cursor: pointer;
    }
  `,
})
export class OxToolTip extends OxDesignableComponent<OxToolTipModel> implements AfterViewInit {
  @Input() @ModelField() filter?: string;
  @Input() @ModelField() showOn?: string;
  @Input() @ModelField() closable?: boolean;
  @Input() @ModelField() disableTooltip?: boolean;

  @Output() readonly valueChange = new EventEmitter<unknown>();

  @ViewChild('area', { static: true }) private readonly area!: ElementRef<HTMLElement>;
  @ViewChild('bubble', { static: true }) private readonly bubble!: TemplateRef<unknown>;

  protected readonly strings = menuStrings;
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private popup?: OxPopupRef;
  /** The element under the pointer, and its title, which the browser would show a second time. */
  private hovered?: { element: HTMLElement; title: string | null };
  private timer?: ReturnType<typeof setTimeout>;

  override getDefaultModel(): Partial<OxToolTipModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxToolTip',
      configKey: 'ox-tooltip',
      filter: '[title]',
      showOn: 'hover',
      closable: false,
      disableTooltip: false,
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { nativeElement: area } = this.area;
    // Pointer events come in great numbers, and inside the zone every one of them would set off a
    // change detection.
    this.oxComponentShared.zone.runOutsideAngular(() => {
      area.addEventListener('pointerover', (event) => this.enter(event));
      area.addEventListener('pointerout', (event) => this.leave(event));
      area.addEventListener('click', (event) => this.click(event as PointerEvent));
      area.addEventListener('focusin', (event) => this.showForKeyboard(event));
      // A closable tooltip has to survive the loss of focus, or its close button could not be
      // reached by keyboard.
      area.addEventListener('focusout', () => !this.closable && this.hide());
    });
  }

  override ngOnDestroy(): void {
    // Stops a waiting timer, which could otherwise open a tooltip for a component that is gone,
    // and gives the hovered element its title back.
    this.endHover();
    this.hide();
    super.ngOnDestroy();
  }

  /** Shows or hides the tooltip at the element that the model names. */
  toggle(): void {
    // Works whatever `showOn` and `disableTooltip` say, as neither is asked on this path.
    const { toggle } = this.objectModel;
    if (this.popup) {
      this.hide();
    } else if (toggle) {
      this.show(toggle, toggle.getAttribute('title'));
    }
  }

  private get showsOnHover(): boolean {
    return this.showOn === 'hover' && !this.disableTooltip;
  }

  private anchorOf(event: Event): HTMLElement | undefined {
    // An emptied filter falls back to "[title]", because `closest` throws on an empty selector.
    const anchor = (event.target as Element).closest<HTMLElement>(this.filter || '[title]');
    // `closest` also climbs past the area. If the area lies in a box with a title of its own, that
    // box would match, and it is turned down here.
    return anchor && this.area.nativeElement.contains(anchor) ? anchor : undefined;
  }

  private enter(event: PointerEvent): void {
    // Moving between the children of an element fires this event again. Without the check the wait
    // of 300 ms would start over each time.
    const isInside = this.hovered?.element.contains(event.target as Node);
    if (!this.showsOnHover || event.pointerType === 'touch' || isInside) {
      return;
    }
    // The former element must get its title back before `hovered` is overwritten, or the title
    // would be lost.
    this.endHover();
    const element = this.anchorOf(event);
    if (element) {
      const title = element.getAttribute('title');
      element.removeAttribute('title');
      this.hovered = { element, title };
      // `endHover` clears the timer, so a pointer that merely passes over, for 200 ms say, opens
      // nothing.
      this.timer = setTimeout(() => this.show(element, title), hoverDelay);
    }
  }

  private leave({ relatedTarget }: PointerEvent): void {
    const { hovered } = this;
    // `relatedTarget` is where the pointer goes. As long as the popup service counts it as within
    // the hovered element, the hover goes on.
    if (hovered && !this.popups.isWithin(hovered.element, relatedTarget)) {
      this.endHover();
      // A closable tooltip stays; just the hover state ends.
      if (!this.closable) {
        this.hide();
      }
    }
  }

  private endHover(): void {
    clearTimeout(this.timer);
    const { element, title } = this.hovered ?? {};
    // If the application has set a new title in the meantime, that one stands and the remembered
    // one is dropped.
    if (title && !element!.hasAttribute('title')) {
      element!.setAttribute('title', title);
    }
    this.hovered = undefined;
  }

  /** A finger can't hover: it taps what does nothing else. */
  private click(event: PointerEvent): void {
    const control = (event.target as Element).closest(controls);
    // A tap on plain text finds no control, and `contains(null)` is false, so it counts. A button
    // inside the area is contained and does its own work instead. A control around the whole area
    // doesn't stand in the way.
    const isTap =
      this.showsOnHover &&
      event.pointerType === 'touch' &&
      !this.area.nativeElement.contains(control);
    const anchor = this.anchorOf(event);
    // With `showOn` "click" the kind of pointer doesn't matter, and controls open their tooltip as
    // well.
    if (anchor && (isTap || (this.showOn === 'click' && !this.disableTooltip))) {
      this.show(anchor, this.hovered?.title ?? anchor.getAttribute('title'), false);
    }
  }

  private showForKeyboard(event: Event): void {
    const anchor = this.anchorOf(event);
    // Browsers normally don't match `:focus-visible` on a button that was clicked, so its tooltip
    // isn't opened by the press.
    if (anchor && this.showsOnHover && (event.target as Element).matches(':focus-visible')) {
      this.show(anchor, anchor.getAttribute('title'));
    }
  }

  private show(anchor: HTMLElement, title: string | null, staysOpen = true): void {
    // Comes before the check below, so an element with nothing to show still closes the tooltip of
    // the previous one.
    this.hide();
    // A `tooltipTemplate` can do without a title, whereas a `titleTemplate` alone opens nothing.
    if (!title && !this.objectModel.tooltipTemplate) {
      return;
    }
    this.oxComponentShared.zone.run(() => {
      const popup = this.popups.open(this.bubble, {
        anchor,
        injector: this.injector,
        side: sides[this.objectModel.position ?? ''] ?? 'above',
        alignment: 'center',
        classes: 'ox-tooltip-popup',
        inputs: { title, anchor },
        staysOpen,
      });
      this.popup = popup;
      // A closable one must receive presses itself, for its button.
      if (!this.closable) {
        // What lies beneath can still be pressed.
        popup.element.style.pointerEvents = 'none';
      }
      // Covers a popup that is closed by something other than `hide` too; `toggle` then opens a
      // new one instead of closing what is already gone.
      popup.closed.subscribe(() => (this.popup = undefined));
    });
  }

  protected hide(): void {
    // The field is not cleared here but by the subscription in `show`. With no popup open this
    // does nothing, so callers needn't ask first.
    this.oxComponentShared.zone.run(() => this.popup?.close());
  }
}
