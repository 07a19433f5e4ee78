/*
 * Draws a card whose body folds away beneath its header, and keeps its state in the model, which
 * the card's events and a surrounding stack read too. expand is the user's way to fold and tells
 * activities and listeners; notifyExpanded is the silent way for a stack. Full view and full
 * screen are separate states: the first covers the view and blocks folding, the second makes the
 * body fill its container. Folding, full view and entering full screen end in fitSoon, which lets
 * handleAutoFill measure after drawing.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ContentChild,
  EventEmitter,
  Input,
  Output,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterContentInit, AfterViewInit, OnDestroy } from '@angular/core';
import { debounceTime, fromEvent, take } from 'rxjs';
import { OxBindableComponent } from '@platform/components/base/bindable-component';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { getLayoutValue } from '@platform/components/base/layout-value';
import { ModelField } from '@platform/components/base/model-field';
import { OxButton } from '@platform/components/button/button';
import type { OxButtonModel } from '@platform/components/button/button';
import { OxDroppableDirective } from '@platform/components/drag-drop/droppable';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import type { OxDropdownModel } from '@platform/components/dropdown/dropdown';
import { OxNavLink } from '@platform/components/nav-link/nav-link';
import { OxToolTip } from '@platform/components/tooltip/tooltip';
import type { OxToolTipModel } from '@platform/components/tooltip/tooltip';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import {
  OxButtonSize,
  OxButtonStyle,
  OxOrientation,
  OxPanelCardToolId,
} from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OX_HOT_KEY_PORT } from '@platform/core/ports/hot-key-port';
import type { OxActionItem, OxActionsModel } from '@platform/shell/actions/action-items';
import { OxActions } from '@platform/shell/actions/actions';
import { AddedActions } from '@platform/shell/actions/added-actions';
import { OxShellService } from '@platform/shell/shell-service';
import { OxAttachmentOverlay } from '@platform/views/attachments/attachment-overlay';
import { fullViewEvent } from '@platform/views/view/full-view';
import { OxPanelCardDrop } from './panel-card-drop';
import { getFillingHeight, measureSurroundings } from './panel-card-fill';
import type {
  OxPanelCardArgs,
  OxPanelCardFooter,
  OxPanelCardModel,
  OxPanelCardStateChange,
} from './panel-card-model';
import { panelCardStrings } from './panel-card-strings';
import {
  OxPanelCardBody,
  OxPanelCardBodyDirective,
  OxPanelCardExpandedHeader,
  OxPanelCardExpandedHeaderDirective,
  OxPanelCardExtension,
  OxPanelCardExtensionDirective,
  OxPanelCardHeader,
  OxPanelCardHeaderDirective,
} from './panel-card-templates';

/** What the card waits for before it fits its body again: the page around it loads its data. */
const settlingTime = 1000;
/**
 * Milliseconds without a further resize event before the body is fitted once.
 */
const resizePause = 500;

/**
 * A card that folds away beneath its header. It can fill its container, cover the view, and show an
 * extension under its body.
 */
@Component({
  selector: 'ox-panel-card',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [
    NgTemplateOutlet,
    OxActions,
    OxAttachmentOverlay,
    OxButton,
    OxDropdown,
    OxDroppableDirective,
    OxNavLink,
    OxToolTip,
  ],
  templateUrl: './panel-card.html',
  styleUrl: './panel-card.scss',
  host: {
    '[class.ox-auto-size-container]': 'autoSize === "container"',
    '[class.ox-state-expanded]': 'expanded === true',
  },
})
export class OxPanelCard
  extends OxBindableComponent<OxPanelCardModel>
  implements AfterContentInit, AfterViewInit, OnDestroy
{
  @Input() @ModelField() title?: string;
  @Input() @ModelField() hideTitle?: boolean;
  @Input() @ModelField() subTitle?: string;
  @Input() @ModelField() animate?: boolean;
  @Input() @ModelField() expanded?: boolean;
  @Input() @ModelField() disableExpandCollapse?: boolean;
  @Input() @ModelField() hideExpandCollapse?: boolean;
  @Input() @ModelField() autoFillContainer?: boolean;
  @Input() @ModelField() autoSize?: 'container';
  @Input() @ModelField() enableActionButton?: boolean;
  @Input() @ModelField() actionData?: OxActionItem[];
  @Input() @ModelField() enableAddButton?: boolean;
  @Input() @ModelField() customIcon?: string;
  @Input() @ModelField() customIconLabel?: string;
  @Input() @ModelField() dropDownModel?: OxDropdownModel;
  @Input() @ModelField() hideDropDown?: boolean;
  @Input() @ModelField() footer?: OxPanelCardFooter;
  @Input() @ModelField() fullScreen?: boolean;
  @Input() @ModelField() fullScreenButtonVisible?: boolean;
  @Input() @ModelField() enableFullView?: boolean;
  @Input() @ModelField() lazyLoadContent?: boolean;
  @Input() @ModelField() keepItemContent?: boolean;
  /** Whether nothing can be dropped on the card. */
  @Input() dropDisabled?: boolean;
  @Input() @ModelField() bodyTemplate?: TemplateRef<unknown>;
  @Input()
  @ModelField()
  override componentCreationContext?: OxPanelCardModel['componentCreationContext'];

  /**
   * Raised by expand only; notifyExpanded and the start inside a stack set the state without it.
   */
  @Output() readonly oxOnStateChange = new EventEmitter<OxPanelCardArgs<OxPanelCardStateChange>>();
  @Output() readonly oxOnClickAction = new EventEmitter<OxPanelCardArgs>();
  @Output() readonly oxOnClickAdd = new EventEmitter<OxPanelCardArgs>();
  @Output() readonly oxOnClickCustomIcon = new EventEmitter<OxPanelCardArgs>();
  @Output() readonly oxOnClickFullScreen = new EventEmitter<OxPanelCardArgs>();
  @Output() readonly oxOnClickBack = new EventEmitter<OxPanelCardArgs>();
  @Output() readonly oxOnClickFullView = new EventEmitter<OxPanelCardArgs>();

  /** The card's toolbar, while it is shown. */
  @ViewChild(OxActions) oxActions?: OxActions;
  /**
   * Static, because ngAfterContentInit reads it, which runs before the other view queries have
   * their results.
   */
  @ViewChild('tooltip', { static: true }) private readonly tooltip!: TemplateRef<unknown>;

  @ContentChild(OxPanelCardBodyDirective) private readonly bodyMark?: OxPanelCardBodyDirective;
  @ContentChild(OxPanelCardBody) private readonly body?: OxPanelCardBody;
  @ContentChild(OxPanelCardHeaderDirective)
  private readonly headerMark?: OxPanelCardHeaderDirective;
  @ContentChild(OxPanelCardHeader) private readonly header?: OxPanelCardHeader;
  @ContentChild(OxPanelCardExpandedHeaderDirective)
  private readonly expandedHeaderMark?: OxPanelCardExpandedHeaderDirective;
  @ContentChild(OxPanelCardExpandedHeader)
  private readonly expandedHeader?: OxPanelCardExpandedHeader;
  @ContentChild(OxPanelCardExtensionDirective)
  private readonly extensionMark?: OxPanelCardExtensionDirective;
  @ContentChild(OxPanelCardExtension) private readonly extension?: OxPanelCardExtension;

  protected readonly strings = panelCardStrings;
  protected readonly toolbar: OxActionsModel = {
    iconOrientation: OxOrientation.Vertical,
    hotkeyBindingEnabled: true,
  };
  protected readonly tooltipSettings: OxToolTipModel = { filter: '.ox-panel-card-title' };
  protected readonly showMoreButton = footerButton('showMore', 'mdi mdi-chevron-down', () =>
    this.toggleExtension(),
  );
  protected readonly showLessButton = footerButton('showLess', 'mdi mdi-chevron-up', () =>
    this.toggleExtension(),
  );
  protected readonly fullScreenButton = footerButton('fullScreen', undefined, ({ event }) =>
    this.enterFullScreen(event),
  );
  protected readonly backButton = footerButton('back', undefined, ({ event }) =>
    this.leaveFullScreen(event),
  );
  protected readonly drop = new OxPanelCardDrop(() => this.model);
  private readonly addedActions = new AddedActions(this);
  private readonly activities = inject(OxGenericActivityService);
  private readonly hotKeys = inject(OX_HOT_KEY_PORT);
  private readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly shellService = inject(OxShellService);
  /** What full view puts back when it ends. */
  private wasFoldingDisabled?: boolean;

  override getDefaultModel(): Partial<OxPanelCardModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxPanelCard',
      configKey: 'ox-panel-card',
      expanded: false,
      lazyLoadContent: false,
      keepItemContent: true,
    };
  }

  // Life cycle

  override ngAfterContentInit(): void {
    super.ngAfterContentInit();
    const { model } = this;
    // With folding disabled, expand does nothing for a stacked card, and the stack changes its
    // state through notifyExpanded.
    if (model.stacked) {
      // The stack shows title and arrows of its own.
      Object.assign(model, {
        hideTitle: true,
        hideExpandCollapse: true,
        disableExpandCollapse: true,
        expanded: true,
      });
    }
    // Content queries have their results from this hook on. A template already in the model wins,
    // then one marked by a directive, then one from an element.
    model.bodyTemplate ??= (this.bodyMark ?? this.body)?.templateRef;
    model.headerTemplate ??= (this.headerMark ?? this.header)?.templateRef;
    model.expandedHeaderTemplate ??= (this.expandedHeaderMark ?? this.expandedHeader)?.templateRef;
    // Has to come before the next assignment, after which extensionTemplate is set and the test
    // would fail. Only the element turns the footer button on; with a directive or a model
    // template, the footer stays as the caller gave it.
    if (!model.extensionTemplate && !this.extensionMark && this.extension) {
      (model.footer ??= {}).showMore = true;
    }
    model.extensionTemplate ??= (this.extensionMark ?? this.extension)?.templateRef;
    if (model.actionData && model.title) {
      this.hotKeys.loadActions(model.actionData, model.title);
    }
    if (model.showToolTip) {
      this.tooltipSettings.tooltipTemplate = this.tooltip;
    }
    if (model.fullScreen) {
      this.fillScreen();
      // A folded card is never fitted, so full screen opens it; no event tells of this.
      model.expanded = true;
    }
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    this.fitSoon();
    this.fitSoon(settlingTime);
    // Outside the zone, this listener sets off no change detection while the window is resized.
    // The fit needs none, since it writes the height straight to the element.
    this.oxComponentShared.zone.runOutsideAngular(() => {
      this.subs.sink = fromEvent(window, 'resize')
        .pipe(debounceTime(resizePause))
        .subscribe(() => this.handleAutoFill());
    });
  }

  override ngOnDestroy(): void {
    // Ending full view here gives the model its former folding setting back and tells listeners
    // that the view is uncovered. It comes first, while the tool is still in actionData and the
    // card can raise events.
    if (this.model.fullView) {
      this.toggleFullView();
    }
    this.addedActions.removeAll();
    super.ngOnDestroy();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    if (key === 'actionData' || key === 'enableFullView') {
      // The tool is added first, so that the toolbar gets data that include it. A new actionData
      // array may come without the tool, and then has it added again.
      this.addFullViewTool();
      this.toolbar.data = this.actionData;
    }
  }

  /** On phones, which drag no files, a drop zone would only slow down scrolling. */
  protected get takesDrops(): boolean {
    // Only a plain true switches dropping off; undefined leaves it on. On a phone the card takes
    // drops if hooks are set.
    return this.dropDisabled !== true && (!this.isMobile || this.drop.hasHooks);
  }

  // Folding

  protected get canFold(): boolean {
    return !this.disableExpandCollapse;
  }

  protected get isArrowShown(): boolean {
    // Hiding the arrow doesn't stop folding: expand looks at canFold alone.
    return this.canFold && !this.hideExpandCollapse;
  }

  protected get hasBody(): boolean {
    // By default a folded card keeps its body. With lazyLoadContent true or keepItemContent false,
    // the body exists only while the card is open; an undefined keepItemContent counts as true.
    return !!this.expanded || (!this.lazyLoadContent && this.keepItemContent !== false);
  }

  protected toggle(): void {
    this.expand(!this.expanded);
  }

  /** Opens or folds the card as the user does. */
  expand(expanded: boolean): void {
    // Calls from code are refused as well. A call with the state the card already has is not: it
    // tells everybody again, which the stack can rely on at its start.
    if (!this.canFold) {
      return;
    }
    const { model } = this;
    // Set before anyone is told, as listeners read the new state from the model; followOuterCard
    // of the stack does.
    model.expanded = expanded;
    this.activities
      .performActivity(
        { target: model.id, expanded },
        OxActivityPhase.onActivity,
        OxGenericActivityId.PanelCardStateChange,
      )
      .pipe(take(1))
      .subscribe();
    const change: OxPanelCardStateChange = { items: [{ expanded }] };
    this.oxEventHandler('oxOnStateChange', change);
    this.fitSoon();
  }

  /** Takes over the state of the card stack around the card. */
  notifyExpanded(expanded: boolean): void {
    // No check of canFold and no event: the stack has folding disabled in this card and knows the
    // state already.
    this.model.expanded = expanded;
    this.fitSoon();
  }

  toggleExtension(): void {
    this.model.expandMore = !this.model.expandMore;
  }

  // Full view

  private addFullViewTool(): void {
    const id = OxPanelCardToolId.EXPAND_TO_VIEW;
    // Called again whenever actionData changes, so a tool that is there must not be added twice.
    if (this.model.enableFullView && !this.addedActions.find(id)) {
      const tool: OxActionItem = {
        id,
        showInToolBar: true,
        onAction: () => this.toggleFullView(),
      };
      this.describeFullViewTool(tool);
      this.addedActions.addFirst(tool);
    }
  }

  private describeFullViewTool(tool: OxActionItem | undefined): void {
    const { expandToolCaption, expandToolDesc, collapseToolCaption, collapseToolDesc } =
      panelCardStrings;
    Object.assign(
      tool ?? {},
      this.model.fullView
        ? {
            icon: 'mdi mdi-arrow-collapse',
            caption: collapseToolCaption,
            description: collapseToolDesc,
          }
        : { icon: 'mdi mdi-arrow-expand', caption: expandToolCaption, description: expandToolDesc },
    );
  }

  /** Lets the card cover the view, or brings it back to its place. It can't be folded meanwhile. */
  private toggleFullView(): void {
    const { model } = this;
    model.fullView = !model.fullView;
    if (model.fullView) {
      // Saved before it is overwritten. If folding was disabled already, it stays so afterwards;
      // if the value was undefined, it becomes undefined again.
      this.wasFoldingDisabled = model.disableExpandCollapse;
      model.disableExpandCollapse = true;
    } else {
      model.disableExpandCollapse = this.wasFoldingDisabled;
    }
    // The tool stays the same object in actionData and only changes icon, caption and description.
    this.describeFullViewTool(
      model.actionData?.find(({ id }) => id === OxPanelCardToolId.EXPAND_TO_VIEW),
    );
    this.oxEventHandler('oxOnClickFullView');
    // One event serves for beginning and end; listeners tell them apart by fullView, which
    // therefore has to be set by now.
    this.oxComponentShared.oxEvents.broadcast(fullViewEvent, model);
    this.fitSoon();
  }

  /** The room that the shell's bars and panels leave to a card in full view. */
  protected get fullViewInset(): string | null {
    if (!this.model.fullView) {
      return null;
    }
    const { menuBarMarginValue, sidebarMarginValue, slidingPanelMarginValue } = this.shellService;
    // The names take the values by place, so both lists must keep the same order.
    const [bar, left, right] = [
      menuBarMarginValue,
      sidebarMarginValue,
      slidingPanelMarginValue,
    ].map(getLayoutValue);
    // In the order top, right, bottom, left. With a bar of 48px, a left side of 200px and 0px on
    // the right, the desktop gets 0 0px 0 calc(48px + 200px); a phone has the bar on top and adds
    // the safe area there.
    return this.isMobile
      ? `calc(${bar} + env(safe-area-inset-top)) 0 0`
      : `0 ${right} 0 calc(${bar} + ${left})`;
  }

  // Full screen

  private enterFullScreen(event: Event): void {
    this.model.fullScreen = true;
    this.fillScreen();
    this.fitSoon();
    this.raiseScreenChange('oxOnClickFullScreen', event);
  }

  private leaveFullScreen(event: Event): void {
    const { model } = this;
    model.fullScreen = model.autoFillContainer = false;
    if (model.extensionTemplate) {
      model.expandMore = false;
    }
    // With autoFillContainer off, handleAutoFill returns early and would leave the last fixed
    // height in place, so it is taken away here.
    this.bodyElement?.style.removeProperty('height');
    this.raiseScreenChange('oxOnClickBack', event);
  }

  private fillScreen(): void {
    const { model } = this;
    model.autoFillContainer = true;
    // An extension is opened for full screen; without one, expandMore keeps its value if true and
    // becomes false otherwise.
    model.expandMore ||= !!model.extensionTemplate;
  }

  private raiseScreenChange(eventId: string, event: Event): void {
    // The browser's own event object gets the extra property and is passed on; no copy is made.
    this.oxEventHandler(eventId, Object.assign(event, { 'ox-object-id': this.objectId }));
  }

  // Filling the container

  /** Fits the body to the room it has, if it is to fill it. */
  handleAutoFill(): void {
    const { model } = this;
    // A body that isn't drawn can't be fitted, and a folded card is fitted when it opens.
    if (!model.autoFillContainer || !model.expanded || !this.bodyElement) {
      return;
    }
    // Rounded down, so that the body gets no higher than the room worked out for it: 614.6 becomes
    // 614.
    const height = Math.floor(
      getFillingHeight(
        measureSurroundings(
          this.elementReference.nativeElement,
          this.shellService.isSlidingPanelExtended,
        ),
      ),
    );
    model.panelCardBodyHeight = height;
    this.bodyElement.style.height = `${height}px`;
  }

  /**
   * Looked up on each call, since a lazy body comes and goes. The first match is the card's own
   * body even when further cards lie inside it.
   */
  private get bodyElement(): HTMLElement | null | undefined {
    return this.oxComponentTopElement?.nativeElement.querySelector<HTMLElement>(
      '.ox-panel-card-body',
    );
  }

  /** Fits the body once what has changed is drawn. */
  private fitSoon(delay = 0): void {
    this.oxComponentShared.zone.runOutsideAngular(() => {
      const timer = setTimeout(() => this.handleAutoFill(), delay);
      // The timer is cleared with the card's other subscriptions. The delay in the name keeps the
      // two fits at the start apart.
      this.subs.add(() => clearTimeout(timer), `fit-${delay}`);
    });
  }
}

/**
 * The label is a key such as ox.panel.card~showMore, so text has to be the name of a property in
 * panelCardStrings.
 */
function footerButton(
  text: 'showMore' | 'showLess' | 'fullScreen' | 'back',
  icon: string | undefined,
  oxOnClick: (args: OxComponentEventArgs) => void,
): OxButtonModel {
  return {
    labelText: `${panelCardStrings.$id}~${text}`,
    icon,
    size: OxButtonSize.Small,
    style: OxButtonStyle.Secondary,
    classes: ['ox-panel-card-footer-btn'],
    oxOnClick,
  };
}
