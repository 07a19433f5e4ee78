import {
  ChangeDetectionStrategy,
  Component,
  Input,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { OnInit } from '@angular/core';
import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { ModelField } from '@platform/components/base/model-field';
import { OxBindingItem } from '@platform/components/binding/binding-item';
import { OxButton } from '@platform/components/button/button';
import {
  OxButtonSize,
  OxButtonStyle,
  OxOrientation,
  OxTextAlign,
} from '@platform/core/enums/control-enums';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { OxEvents } from '@platform/core/events';
import { OxViewLockService } from '../view/view-lock-service';
import type { OxActionItem } from './action-items';
import { OxDropdownButton } from './dropdown-button';
import type { OxDropdownButtonModel } from './dropdown-button';
import { OxDropdownTrigger } from './dropdown-trigger';

/** One row of the toolbar; both lists read from left to right. */
interface ToolRow {
  isPrimary: boolean;
  icons: OxActionItem[];
  buttons: OxActionItem[];
}

const orientationIcons: Record<OxOrientation, string> = {
  [OxOrientation.Horizontal]: 'mdi mdi-dots-horizontal',
  [OxOrientation.Vertical]: 'mdi mdi-dots-vertical',
};

/**
 * The actions of a screen: up to two rows of buttons and icons, and a button that lists the rest. How
 * many fit a row depends on the width of the window.
 */
@Component({
  selector: 'ox-actions',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxBindingItem, OxButton, OxDropdownTrigger],
  templateUrl: './actions.html',
  styleUrl: './actions.scss',
})
export class OxActions extends OxDropdownButton implements OnInit {
  @Input() @ModelField() icon?: string;
  @Input() @ModelField() hideItem?: (item: OxActionItem) => boolean;
  @Input() @ModelField() maxItemsInToolBar?: number;
  @Input() @ModelField() showToolBarItemsOnOverflow?: boolean;
  @Input() @ModelField() iconOrientation?: OxOrientation;
  @Input() @ModelField() hotkeyBindingEnabled?: boolean;

  protected rows: ToolRow[] = [];
  /** The items of the rows that hold others. */
  protected folders: ReadonlySet<OxActionItem> = new Set();
  protected readonly buttonSize = OxButtonSize.Medium;
  protected override readonly coversPhone = true;
  private readonly viewLocks = inject(OxViewLockService);
  private readonly dataReplaced = new Subject<OxDropdownButtonModel>();
  /** The item that ran last, and the kind of event that ran it. */
  private lastRun?: { id: string; type: string };

  override getDefaultModel(): Partial<OxDropdownButtonModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxActions',
      configKey: 'ox-actions',
      icon: orientationIcons[OxOrientation.Horizontal],
      showCaretIcon: false,
      align: OxTextAlign.Right,
      maxItemsInToolBar: 6,
      showToolBarItemsOnOverflow: false,
      hotkeyBindingEnabled: false,
      isActions: true,
    };
  }

  /** Emits the model each time its actions were replaced. */
  onActionsDataReplaced(): Observable<OxDropdownButtonModel> {
    return this.dataReplaced.asObservable();
  }

  override ngOnInit(): void {
    super.ngOnInit();
    this.subs.sink = this.oxComponentShared.oxEvents
      .on(OxEvents.ShellSizeChanged)
      .subscribe(() => this.refresh());
  }

  override ngAfterContentInit(): void {
    super.ngAfterContentInit();
    // In a designer only the items made for it can be chosen.
    if (this.isDesignMode) {
      this.objectModel.readonly = true;
    }
  }

  override initializeModel(): void {
    super.initializeModel();
    // An orientation that the former model had, too, is no change.
    this.takeOrientation();
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    const model = this.objectModel;
    if (key === 'data') {
      model.onDataReplaced?.(model);
      this.dataReplaced.next(model);
    } else if (key === 'iconOrientation') {
      this.takeOrientation();
    }
  }

  private takeOrientation(): void {
    const { icon, iconOrientation } = this.objectModel;
    this.objectModel.icon = (iconOrientation && orientationIcons[iconOrientation]) ?? icon;
  }

  // What the rows show

  override refresh(): void {
    super.refresh();
    this.rows = [true, false].map((isPrimary) => this.toolRow(isPrimary));
    const icons = this.rows.flatMap((row) => row.icons);
    this.folders = new Set(icons.filter((item) => this.entriesBelow(item).length > 0));
    const view = this.oxComponentShared.viewService?.model.view;
    if (view && this.rows[1].icons.length > 0) {
      view.isSecondaryToolBarVisible = true;
    }
  }

  private toolRow(isPrimary: boolean): ToolRow {
    const items = this.tools.getFilteredTools(this.objectModel, isPrimary, true, true);
    const isIcon = ({ icon, style }: OxActionItem) => !!icon && (style ?? undefined) === undefined;
    const buttons = items.filter((item) => !isIcon(item));
    buttons.forEach((item) => (item.style ??= OxButtonStyle.Primary));
    // The first of them stands at the right end.
    buttons.sort((one, other) => (one.sequence ?? 0) - (other.sequence ?? 0)).reverse();
    return { isPrimary, icons: items.filter(isIcon), buttons };
  }

  protected labelOf({ caption, description }: OxActionItem): string {
    return caption || description || '';
  }

  // Running them

  /** Runs an item of a row; one that holds others lists them. */
  protected onItemIconClick(item: OxActionItem, event: Event): void {
    if (!this.shouldRunEventAction(item, event)) {
      this.lastRun = undefined;
      return;
    }
    const children = this.entriesBelow(item);
    if (children.length) {
      const button = (event.target as Element).closest('button')!;
      this.toggleMenu(button, event, children, this.labelOf(item));
    } else {
      this.selectOption(item);
    }
    this.lastRun = { id: item.id, type: event.type };
    this.viewLocks.currentEvent = { id: item.id };
  }

  protected runIcon(event: Event, [item]: unknown[]): void {
    this.onItemIconClick(item as OxActionItem, event);
  }

  /** Has the press repeated when a view that locks just now swallows its click. */
  protected onMouseDown(item: OxActionItem, event: Event): void {
    this.viewLocks.currentEvent = event;
    this.viewLocks.addTriggeredAction(item.id, () => this.onItemIconClick(item, event));
  }

  private shouldRunEventAction({ id, disabled, readonly }: OxActionItem, { type }: Event): boolean {
    const isRepeated =
      type === 'mousedown' && this.lastRun?.type === 'click' && this.lastRun.id === id;
    return !disabled && !readonly && !isRepeated;
  }
}
