/*
 * Frames a slide-out panel and keeps three neighbours in step with it: the panel host, the page
 * that frames the application and a page framed inside the panel. While it lives, a panel is
 * counted in the shell service and, if it contains an iframe, has its id in a shared list;
 * ngOnInit enters both and ngOnDestroy takes them back, so the two must stay paired. Messages from
 * the inner page arrive as component events and change the header, the view lock or a footer
 * button. Messages to the outer page tell that a panel opened or that the last one closed.
 */
import {
  ChangeDetectionStrategy,
  Component,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy, OnInit } from '@angular/core';
import { filter } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { ModelField } from '@platform/components/base/model-field';
import { OxButton } from '@platform/components/button/button';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import { OxPosition } from '@platform/core/enums/shell-enums';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OX_GRID_PORT } from '@platform/core/ports/grid-port';
import { baseSlidingPanelStrings } from '@platform/core/strings/base-sliding-panel-strings';
import { isFramed } from '@platform/core/utils/window';
import type { OxBindingEvent } from '@platform/data/binding/binding-event';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import { OxFocusTrap } from '@platform/kit/focus-trap';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxActions } from '@platform/shell/actions/actions';
import { OxShellService } from '@platform/shell/shell-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import type {
  OxSlidingPanelButton,
  OxSlidingPanelModel,
} from '@platform/shell/slide-outs/sliding-panel-model';
import { OxViewLockService } from '@platform/shell/view/view-lock-service';
import type { OxViewLockStatus } from '@platform/shell/view/view-lock-target';
import { OxViewLock } from './view/view-lock';
import type { OxViewLockModel } from './view/view-lock';

/** A message of the page that a panel frames. */
interface FramedPageMessage {
  /**
   * The messageType decides which fields count: sliderBindingEvent brings bindingEvents,
   * SliderEvent brings opened and title, sliderViewLockEvents brings viewLockStatus. Another page
   * fills them, so they are optional and answerFramedPage allows for their absence.
   */
  messageType?: string;
  opened?: boolean;
  title?: string;
  bindingEvents?: OxBindingEvent[];
  viewLockStatus?: OxViewLockStatus;
}

/**
 * The event under which a host publishes the data of window messages. It must have checked that the
 * message came from the page that the panel frames, and from that page's origin.
 */
const windowMessageEvent = 'WINDOW_MESSAGE_RECEIVED';

/**
 * Icon and title that stand in when the model sets none. A title here is a key of
 * baseSlidingPanelStrings, which textOf turns into text. A status that is not listed yields
 * undefined, hence the optional chaining at the lookups.
 */
const statusLooks: Partial<
  Record<string, { icon: string; title: keyof typeof baseSlidingPanelStrings }>
> = {
  [OxMessageStatus.Error]: { icon: 'mdi mdi-alert-circle-outline mdi-24px', title: 'errorTitle' },
  [OxMessageStatus.Info]: {
    icon: 'mdi mdi-information-outline mdi-24px',
    title: 'informationTitle',
  },
  [OxMessageStatus.Warning]: { icon: 'mdi mdi-alert-outline mdi-24px', title: 'warningTitle' },
  [OxMessageStatus.Success]: {
    icon: 'mdi mdi-checkbox-marked-circle-outline mdi-24px',
    title: 'successTitle',
  },
  [OxMessageStatus.Question]: {
    icon: 'mdi mdi-help-circle-outline mdi-24px',
    title: 'questionTitle',
  },
};

// Runs when the module loads, so the strings are registered before a panel asks for them by id in
// textOf.
OxLocalizationService.registerStrings(baseSlidingPanelStrings);

/**
 * The frame of every slide-out panel: header, content, footer buttons and the panel's view lock. It
 * shares the model of the panel that it frames.
 */
@Component({
  selector: 'ox-base-sliding-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxActions, OxButton, OxFocusTrap, OxShellPanelContent, OxViewLock],
  templateUrl: './base-sliding-panel.html',
  styleUrl: './base-sliding-panel.scss',
})
export class OxBaseSlidingPanelComponent
  extends OxBasePanel<OxSlidingPanelModel>
  implements OnInit, AfterViewInit, OnDestroy
{
  @Input() @ModelField() buttons?: OxSlidingPanelButton[];
  @Input() @ModelField() hideClose?: boolean;
  @Input() @ModelField() showButtons?: boolean;
  @Input() @ModelField() showTitle?: boolean;
  @Input() @ModelField() data?: unknown;
  @Input() @ModelField() actionData?: OxActionItem[];
  @Input() @ModelField() showActions?: boolean;
  @Input() @ModelField() containsIframe?: boolean;

  @Output() readonly oxOnIconClick = new EventEmitter<OxComponentEventArgs>();
  @Output() readonly oxOnClose = new EventEmitter<OxComponentEventArgs>();

  /** Whether the framed page shows a slide-out panel of its own. */
  hideHeaderAndFooter = false;
  /**
   * The initializer reads instanceId, so the base class must have set it by then. The same id goes
   * with the lock status in answerFramedPage, and containsIFrame follows in ngOnInit, once the
   * model can be read.
   */
  readonly viewLockModel: OxViewLockModel = {
    inSlidingPanel: true,
    panelInstanceId: this.instanceId,
  };
  protected readonly strings = baseSlidingPanelStrings;
  private readonly grid = inject(OX_GRID_PORT);
  private readonly lockService = inject(OxViewLockService);
  private readonly shellService = inject(OxShellService);

  /**
   * Keys listed after the spread win over those of the base class. hideClose has no default here,
   * and undefined counts as "show the close icon" in isHeaderShown.
   */
  override getDefaultModel(): Partial<OxSlidingPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxBaseSlidingPanelComponent',
      configKey: 'ox-base-sliding-panel',
      onOkHandler: () => undefined,
      onCancelHandler: () => undefined,
      showTitle: true,
      showButtons: true,
      showActions: true,
      containsIframe: false,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    const { id, containsIframe } = this.model;
    // Sent for each panel that opens inside a frame, whereas the closing message waits until the
    // count is back at zero.
    if (this.shellService.isIframe) {
      this.notifyParentWindow(true);
    }
    if (containsIframe) {
      // The list works as a stack: its last id is the framing panel opened latest, and only that
      // one heeds SliderEvent and sliderViewLockEvents.
      this.shellService.openIframeSlidingPanelList.push(id);
    }
    this.shellService.numberOfSlideOutOpen++;
    this.viewLockModel.containsIFrame = containsIframe;
    if (this.panelHost) {
      // Lets the host close the panel as if the user had clicked the icon; the arrow function
      // keeps this component as the receiver.
      this.panelHost.model.pressCloseIcon = () => this.pressCloseIcon();
    }
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    if (this.panelHost) {
      // With a host, focus moves on each change to expanded; the filter drops the collapses.
      // Without a host no such change would come, so the focus is taken at once.
      this.subs.sink = this.panelHost.expansionChanges
        .pipe(filter(Boolean))
        .subscribe(() => this.takeFocus());
    } else {
      this.takeFocus();
    }
    // Each panel with an iframe hears the same event, also for messages meant for another one,
    // which is why answerFramedPage checks for the top panel.
    if (this.containsIframe) {
      this.subs.sink = this.oxComponentShared.oxEvents
        .on<FramedPageMessage | undefined>(windowMessageEvent)
        .subscribe((message) => this.answerFramedPage(message));
    }
  }

  override ngOnDestroy(): void {
    const { shellService } = this;
    if (this.containsIframe) {
      const list = shellService.openIframeSlidingPanelList;
      // Both the flag and the id must still be those of ngOnInit. For an id that is not in the
      // list lastIndexOf gives -1, and splice would then remove the last entry, which belongs to
      // another panel.
      list.splice(list.lastIndexOf(this.model.id), 1);
    }
    this.grid.removeSummaryPopup();
    // Count down before comparing. With two panels open, closing one leaves 1 and sends nothing;
    // closing the other leaves 0 and reports that no panel is open.
    shellService.numberOfSlideOutOpen--;
    if (shellService.numberOfSlideOutOpen === 0) {
      this.notifyParentWindow(false);
    }
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Once per list, before its buttons are drawn: a drawn button has got a style.
    if (key === 'buttons') {
      // Sorts the list in place by rank. Buttons styled Primary, none, Secondary rank 3, 1, 2 and
      // end up as none, Secondary, Primary; equal ranks keep their given order, as the sort is
      // stable.
      this.buttons?.sort((one, other) => this.getOrder(one) - this.getOrder(other));
    }
  }

  // What the header shows

  @Input()
  get title(): string {
    // An own title wins; otherwise the status supplies one, and without a listed status the result
    // is empty. An Error panel without a title thus shows the text of errorTitle.
    const { title } = this.model;
    return title ? this.getString(title) : this.textOf(statusLooks[this.status]?.title);
  }

  set title(title: string | undefined) {
    this.model.title = title;
  }

  @Input()
  override get status(): string {
    return this.model.status ?? '';
  }

  override set status(status: OxMessageStatus | undefined) {
    this.model.status = status;
  }

  @Input()
  get iconClass(): string | undefined {
    // An empty class also falls back to the icon of the status, because || is used here and not
    // ??.
    return this.model.iconClass || statusLooks[this.status]?.icon;
  }

  set iconClass(iconClass: string | undefined) {
    this.model.iconClass = iconClass;
  }

  /** The place of a footer button: the highest stands at the right end. */
  getOrder({ style }: OxSlidingPanelButton): number {
    // A button without a style ranks as Outline. Styles not named here get 4 and so stand to the
    // right of Primary.
    switch (style ?? OxButtonStyle.Outline) {
      case OxButtonStyle.Outline:
      case OxButtonStyle.Toggle:
      case OxButtonStyle.Done:
        return 1;
      case OxButtonStyle.Secondary:
        return 2;
      case OxButtonStyle.Primary:
        return 3;
      default:
        return 4;
    }
  }

  protected getHeaderClass(): string {
    // Only a status with an entry in statusLooks becomes a CSS class; others leave the header
    // plain.
    const status = statusLooks[this.status] ? this.status : '';
    return `ox-base-sliding-panel-header ${status}`;
  }

  protected getComponentClass(): string {
    return this.containsIframe ? 'contains-iframe' : '';
  }

  protected get isHeaderShown(): boolean {
    // One of icon, title or close icon is enough. A panel with neither icon nor title and with
    // hideClose set has no header, nor has one whose framed page has a panel open.
    return !this.hideHeaderAndFooter && !!(this.iconClass || this.title || !this.hideClose);
  }

  protected get isIconClickable(): boolean {
    // A handler may come through the model or through the output, so both are asked.
    return !!this.model.oxOnIconClick || this.oxOnIconClick.observed;
  }

  /** Whether the panel keeps the user from the page beneath. */
  protected get isDialog(): boolean {
    // Without a host the position is undefined, so the panel does not count as a dialog.
    return this.panelHost?.model.position === OxPosition.Right && !this.panelHost.isPinned;
  }

  private textOf(key: keyof typeof baseSlidingPanelStrings | undefined): string {
    return key ? this.getString(`${baseSlidingPanelStrings.$id}~${key}`) : '';
  }

  // Focus and closing

  /** Focuses the first control that wants it, else the panel itself. */
  private takeFocus(): void {
    // Needs the rendered element, so call it no earlier than ngAfterViewInit.
    const element = this.oxComponentTopElement!.nativeElement;
    this.oxComponentShared.setFocusOnEditableComponent(element);
    // Looks at the focus in a later task, when the attempt above has had its chance. Only a dialog
    // pulls focus to itself, and only if nothing inside holds it.
    setTimeout(() => {
      if (this.isDialog && !element.contains(document.activeElement)) {
        element.focus({ preventScroll: true });
      }
    });
  }

  /** Hands the wish to close to the panel's owner, who decides. */
  protected onCloseClick(event: Event): void {
    // Listeners run first and can keep the panel open by calling preventDefault synchronously;
    // otherwise the cancel handler is called.
    this.oxEventHandler('oxOnClose', event);
    if (!event.defaultPrevented) {
      this.model.onCancelHandler?.();
    }
  }

  private pressCloseIcon(): boolean {
    const hasIcon = this.isHeaderShown && !this.hideClose;
    if (hasIcon) {
      // The event must be cancelable, or preventDefault would have no effect and onCloseClick
      // would go on to cancel. The result tells whether there was an icon to press, not whether
      // the panel closed.
      this.onCloseClick(new Event('click', { cancelable: true }));
    }
    return hasIcon;
  }

  // Pages around and inside the panel

  /** Tells the page that frames this application whether slide-out panels are open. */
  notifyParentWindow(opened: boolean): void {
    // The title is sent as resolved text, and the receiver compares it with its own text of
    // confSummary, so they match only if both pages resolve it alike.
    const message = { messageType: 'SliderEvent', opened, title: this.title };
    window.parent.postMessage(message, findHostOrigin());
  }

  private answerFramedPage(message: FramedPageMessage | undefined): void {
    switch (message?.messageType) {
      case 'sliderBindingEvent':
        message.bindingEvents?.forEach((event) => this.applyRowRule(event));
        break;
      case 'SliderEvent':
        // An open panel in the framed page hides this header and footer, except when its title is
        // that of confSummary; a message with opened false brings them back.
        if (this.isTopFramingPanel) {
          this.hideHeaderAndFooter =
            !!message.opened && message.title !== this.textOf('confSummary');
        }
        break;
      case 'sliderViewLockEvents':
        if (this.isTopFramingPanel && message.viewLockStatus) {
          this.lockService.updateViewLockStatusForIFrameSlidingPanel(
            this.instanceId,
            message.viewLockStatus,
          );
        }
        break;
    }
  }

  private get isTopFramingPanel(): boolean {
    return this.shellService.openIframeSlidingPanelList.at(-1) === this.model.id;
  }

  /** Applies what the framed page's rules say to the footer button of the same binding. */
  private applyRowRule(event: OxBindingEvent): void {
    // Buttons without a binding are passed over before parsing, and the first match is taken. A
    // button without a component instance is left as it is.
    const button = this.buttons?.find(
      ({ oxBinding }) =>
        !!oxBinding &&
        OxBindingService.isEventBindingEqual(event, OxBindingService.parseBinding(oxBinding)),
    );
    const instance = button?.componentInstance as OxButton | undefined;
    if (instance && event.rowRuleData && 'action' in event.rowRuleData) {
      // Messages carry plain records.
      const action = OxRowRuleFactory.createControlFromActionObject(
        event.rowRuleData.action as never,
      );
      // Structured cloning strips methods from posted objects, so the action is rebuilt first. It
      // goes into a copy, which leaves the received event unchanged.
      instance.applyRowRuleBindingEvents([
        { ...event, rowRuleData: { ...event.rowRuleData, action } },
      ]);
    }
  }
}

/** The origin of the page that frames this one, as far as the browser tells it. */
function findHostOrigin(): string {
  if (!isFramed()) {
    return window.location.origin;
  }
  const { ancestorOrigins } = window.location;
  // The first ancestor origin is that of the direct parent. Browsers lacking ancestorOrigins fall
  // back to the referrer, cut down to its origin; an opaque origin reads as the text "null", which
  // postMessage cannot take as a target.
  const origin = ancestorOrigins?.[0] ?? (document.referrer && new URL(document.referrer).origin);
  return origin && origin !== 'null' ? origin : '*';
}
