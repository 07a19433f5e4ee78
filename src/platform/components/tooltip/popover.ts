/*
 * Opens its content in a popup as soon as the view is ready and closes it when the component is
 * destroyed. The pairs of anchor and popup points are translated into the side, alignment and gap
 * that the popup service understands. A change of placement closes the popup and opens a new one,
 * without telling listeners of a close or an open. If something else closes the popup, the
 * component waits for the focus to land outside a modal dialog and shows it again.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Injector,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  inject,
} from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import type {
  OxPopupAlignment,
  OxPopupCollision,
  OxPopupSide,
} from '@platform/kit/popup/popup-placement';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { OxDesignableComponent } from '../base/designable-component';
import type { OxDesignableModel } from '../base/designable-component';
import { ModelField } from '../base/model-field';
import { OxTemplateOutlet } from '../factories/template-outlet';
import type { OxTemplateOutletSource } from '../factories/template-outlet';

/** A point of a box. */
export interface OxPopoverAlign {
  horizontal?: 'left' | 'center' | 'right';
  vertical?: 'top' | 'center' | 'bottom';
}

type Anchor = ElementRef<HTMLElement> | HTMLElement;

export interface OxPopoverModel extends OxDesignableModel {
  /** The element that the popover is attached to. */
  anchor?: Anchor;
  /** The point of the anchor at which the popover stands, and the point of the popover that is there. */
  anchorAlign?: OxPopoverAlign;
  popupAlign?: OxPopoverAlign;
  /**
   * What becomes of a popover that doesn't fit. Without it a popover flips to the other side of its
   * anchor, which thus stays in sight.
   */
  collision?: OxPopupCollision;
  popupClass?: string;
  /** The distance from the anchor, in pixels. */
  margin?: { horizontal?: number; vertical?: number };
  /** Where a popover without an anchor stands. */
  offset?: { left: number; top: number };
  /** These three change nothing: all popups appear, look and are placed in one way. */
  animate?: unknown;
  copyAnchorStyles?: boolean;
  positionMode?: string;
  /** Shown above the popover's own content; it is given the model as `model`. */
  template?: TemplateRef<unknown> | OxTemplateOutletSource;
  oxOnOpen?: OxComponentEventHandler;
  oxOnClose?: OxComponentEventHandler;
  oxOnPositionChange?: OxComponentEventHandler;
  oxOnAnchorViewportLeave?: OxComponentEventHandler;
}

/**
 * Serves both axes: "left" and "top" are the start, "right" and "bottom" the end.
 */
const alignments = {
  left: 'start',
  top: 'start',
  center: 'center',
  right: 'end',
  bottom: 'end',
} as const satisfies Record<string, OxPopupAlignment>;

/**
 * The popup gets its placement when it opens, so a change of one of these fields opens it anew.
 * `popupClass` is not among them; a new class is used at the next opening.
 */
const placingFields = new Set([
  'anchor',
  'anchorAlign',
  'popupAlign',
  'collision',
  'margin',
  'offset',
]);

/** A floating box beside another element, open for as long as this element exists. */
@Component({
  selector: 'ox-popover',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTemplateOutlet],
  template: `
    <ng-template #content>
      <div class="ox-component-top-element ox-popover">
        @if (model.template) {
          <div class="ox-popover-body-template">
            <ng-container *oxTemplateOutlet="model.template; context: { model }" />
          </div>
        }
        <ng-content />
      </div>
    </ng-template>
  `,
})
export class OxPopover extends OxDesignableComponent<OxPopoverModel> implements AfterViewInit {
  @Input() @ModelField() anchor?: Anchor;
  @Input() @ModelField() anchorAlign?: OxPopoverAlign;
  @Input() @ModelField() popupAlign?: OxPopoverAlign;
  @Input() @ModelField() collision?: OxPopupCollision;
  @Input() @ModelField() popupClass?: string;
  @Input() @ModelField() margin?: { horizontal?: number; vertical?: number };
  @Input() @ModelField() offset?: { left: number; top: number };
  @Input() @ModelField() animate?: unknown;
  @Input() @ModelField() copyAnchorStyles?: boolean;
  @Input() @ModelField() positionMode?: string;

  @Output() readonly oxOnOpen = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnPositionChange = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnAnchorViewportLeave = new EventEmitter<OxComponentEventArgs>();
  /**
   * These four go with the four above: `oxEventHandler` is given both names of an event, such as
   * "oxOnOpen" and "open".
   */
  @Output() readonly open = new EventEmitter<unknown>();
  @Output() readonly close = new EventEmitter<unknown>();
  @Output() readonly positionChange = new EventEmitter<unknown>();
  @Output() readonly anchorViewportLeave = new EventEmitter<unknown>();

  @ViewChild('content', { static: true }) private readonly content!: TemplateRef<unknown>;
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  /**
   * Still set after something else has closed the popup; `hide` is what clears it. The handler of
   * `closed` relies on this.
   */
  private popup?: OxPopupRef;

  /** The id of the anchor, which must stand by now. */
  @Input()
  set anchorId(id: string) {
    // The id is looked up once, here. If no element has it, the popover has no anchor and stands
    // at `offset`.
    this.anchor = document.getElementById(id) ?? undefined;
  }

  override getDefaultModel(): Partial<OxPopoverModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxPopover',
      configKey: 'ox-popover',
      anchorAlign: { horizontal: 'left', vertical: 'bottom' },
      popupAlign: { horizontal: 'left', vertical: 'top' },
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.show();
    // The owner is being checked; it hears of the opening afterwards.
    setTimeout(() => this.popup?.isOpen && this.oxEventHandler('oxOnOpen', undefined, 'open'));
  }

  override ngOnDestroy(): void {
    // The listeners hear of the close after the popup is gone, but before the base class cleans
    // up.
    this.hide();
    this.oxEventHandler('oxOnClose', undefined, 'close');
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // While the fields get their first values there is no popup yet, and nothing is opened too
    // early.
    if (this.popup && placingFields.has(key)) {
      this.hide();
      this.show();
    }
  }

  private hide(): void {
    const { popup } = this;
    // Cleared before `close`, so that the handler of `closed` in `show` sees a popup that is no
    // longer the current one and doesn't bring it back.
    this.popup = undefined;
    popup?.close();
  }

  /** Popups close for a dialog, which they would cover; this one comes back when the dialog is left. */
  private showAfterDialog(): void {
    const { renderer } = this.oxComponentShared;
    const stop = renderer.listen('document', 'focusin', ({ target }: FocusEvent) => {
      // Focus that moves within the dialog is ignored. The first focus outside ends the listening
      // and reopens the popover.
      if (!(target as Element).closest('[aria-modal="true"]')) {
        stop();
        this.show();
      }
    });
    // Kept by name, so that a new wait takes the place of an earlier one.
    this.subs.add(stop, 'dialog');
  }

  private show(): void {
    const { offset, popupClass, margin } = this.objectModel;
    const anchor = this.anchor instanceof ElementRef ? this.anchor.nativeElement : this.anchor;
    const side = this.side;
    const isVertical = side === 'below' || side === 'above';
    // The side uses up one axis, and the popup's point on the other gives the alignment. By
    // default the side is "below", so "left" becomes "start" and the gap is `margin.vertical`. For
    // the side "right" with a vertical "center" the alignment is "center" and the gap is
    // `margin.horizontal`.
    const { horizontal = 'left', vertical = 'top' } = this.popupAlign ?? {};
    // Without an anchor the popup is placed at a point, which is 0, 0 if there is no offset
    // either.
    const popup = this.popups.open(this.content, {
      anchor: anchor ?? { x: offset?.left ?? 0, y: offset?.top ?? 0 },
      owner: this.elementReference.nativeElement,
      injector: this.injector,
      side,
      alignment: alignments[isVertical ? horizontal : vertical],
      gap: isVertical ? margin?.vertical : margin?.horizontal,
      collision: this.collision,
      classes: popupClass,
      staysOpen: true,
    });
    this.popup = popup;
    popup.element.addEventListener('click', (event) => this.oxEventHandler('oxOnClick', event));
    popup.closed.subscribe(() => {
      // True if the popup was closed from elsewhere. After `hide` the field is empty or already
      // holds the next popup.
      if (this.popup === popup) {
        this.showAfterDialog();
      }
    });
    popup.sideChanged.subscribe((event) =>
      this.oxEventHandler('oxOnPositionChange', event, 'positionChange'),
    );
    // Where the platform has no `IntersectionObserver` the popover still opens, but doesn't follow
    // the visibility of its anchor.
    if (anchor && typeof IntersectionObserver !== 'undefined') {
      this.watchAnchor(anchor);
    }
  }

  private get side(): OxPopupSide {
    // Opposite edges that touch give the side, and the vertical pair is tried first: the anchor's
    // top right with the popup's bottom left gives "above", not "right". Points that form no such
    // pair, for example two centers, give "below".
    const { anchorAlign, popupAlign } = this.objectModel;
    if (anchorAlign?.vertical === 'top' && popupAlign?.vertical === 'bottom') {
      return 'above';
    }
    if (anchorAlign?.vertical === 'bottom' && popupAlign?.vertical === 'top') {
      return 'below';
    }
    if (anchorAlign?.horizontal === 'right' && popupAlign?.horizontal === 'left') {
      return 'right';
    }
    return anchorAlign?.horizontal === 'left' && popupAlign?.horizontal === 'right'
      ? 'left'
      : 'below';
  }

  private watchAnchor(anchor: HTMLElement): void {
    // The observer reports once soon after it starts. As this begins as false, an anchor that is
    // out of sight from the outset hides the popup but raises no event for leaving.
    let wasVisible = false;
    const observer = new IntersectionObserver(([{ isIntersecting }]) => {
      // The popup is hidden but stays open, so it reappears as soon as the anchor does. Null
      // removes the style again.
      this.popup?.element.style.setProperty('visibility', isIntersecting ? null : 'hidden');
      if (wasVisible && !isIntersecting) {
        this.oxEventHandler('oxOnAnchorViewportLeave', undefined, 'anchorViewportLeave');
      }
      wasVisible = isIntersecting;
    });
    observer.observe(anchor);
    // A reopened popover adds its observer under the same name, which ends the one before.
    this.subs.add(() => observer.disconnect(), 'anchor');
  }
}
