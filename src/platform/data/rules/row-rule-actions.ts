import {
  OxBindingSourceType,
  OxRowRuleActionKind,
  OxRowRuleClass,
  OxRowRuleEventType,
} from '@platform/core/enums/data-enums';
import { OxEvents } from '@platform/core/events';
import { oxStrEqCi } from '@platform/core/utils/text';
import { isString } from '@platform/core/utils/types';
import { OxBindingEventType } from '../binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '../binding/binding-event';
import { OxBindingEventService } from '../binding/binding-event-service';
import { OxBindingService } from '../binding/binding-service';
import { dataLayer } from '../data-layer';
import type { OxDataView } from '../views/data-view';
import type { OxRowRule } from './row-rule';
import { OxRowRuleStatusAction } from './row-rule-types';

/** A binding text, or a column of the view that holds the rule, or a parsed binding. */
export type OxRuleBinding = string | OxParsedBinding;

/** What a rule came to for a row. */
export interface OxRuleOutcome {
  rule: OxRowRule;
  result: boolean;
}

export interface OxRuleActionContext extends OxRuleOutcome {
  action: OxRowRuleAction;
  dataView: OxDataView;
}

/** Stands for the view that holds the rule; no data view can have such an id. */
const ownView = '*';

const statusActions = [
  OxRowRuleStatusAction.Bold,
  OxRowRuleStatusAction.Error,
  OxRowRuleStatusAction.Warning,
  OxRowRuleStatusAction.Info,
  OxRowRuleStatusAction.Success,
  OxRowRuleStatusAction.OK,
  OxRowRuleStatusAction.Highlight,
];

/** Something that takes effect while its rule holds. */
export abstract class OxRowRuleAction {
  abstract dataActionKind: OxRowRuleActionKind;
  abstract readonly state: object;
  /** Whether grids evaluate the rule for each row, not only for the current one. */
  executeOnAllRows = false;
  /** Whether the action is also executed when its rule doesn't hold. */
  executeOnFalseCondition = false;

  execute(_context: OxRuleActionContext): void {}

  /** The events that tell controls of a rule's result; a view or column asks only for its own. */
  getActionEvents(
    _viewId: string,
    _outcome: OxRuleOutcome,
    _view?: string,
    _column?: string,
  ): OxBindingEvent[] {
    return [];
  }

  getBindings(_viewId = ''): OxParsedBinding[] {
    return [];
  }

  /** Whether one of the two actions takes the other's place on the same control. */
  isSame(other: OxRowRuleAction): boolean {
    return other.dataActionKind === this.dataActionKind;
  }
}

/** Makes controls read-only, disabled or hidden, or marks them with a status. */
export class OxControlAction extends OxRowRuleAction {
  static readonly statusActionTypes = statusActions;
  readonly dataActionKind = OxRowRuleActionKind.control;
  override executeOnAllRows = true;
  readonly state: {
    bindings: OxParsedBinding[];
    action?: OxRowRuleStatusAction;
    showIcon?: boolean;
    changeImage?: string;
  } = { bindings: [] };

  get statusActionTypes(): OxRowRuleStatusAction[] {
    return statusActions;
  }

  get bindings(): OxParsedBinding[] {
    return this.state.bindings;
  }

  get action(): OxRowRuleStatusAction | undefined {
    return this.state.action;
  }

  get showIcon(): boolean | undefined {
    return this.state.showIcon;
  }

  set showIcon(showIcon: boolean | undefined) {
    this.state.showIcon = showIcon;
  }

  get changeImage(): string | undefined {
    return this.state.changeImage;
  }

  set changeImage(changeImage: string | undefined) {
    this.state.changeImage = changeImage;
  }

  initialize(action: OxRowRuleStatusAction, bindings: OxRuleBinding[]): void {
    this.state.action = action;
    this.state.bindings = bindings.map(readBinding);
  }

  /** Takes over the state of an action that came as plain data, such as from another window. */
  initializeFromActionObject({ state }: { state: OxControlAction['state'] }): void {
    Object.assign(this.state, state);
  }

  override getBindings(viewId = ''): OxParsedBinding[] {
    return inView(this.bindings, viewId);
  }

  override isSame(other: OxRowRuleAction): boolean {
    return (
      other instanceof OxControlAction &&
      (other.action === this.action ||
        (isStatusAction(other.action) && isStatusAction(this.action)))
    );
  }

  /** The bindings of a view and column, or all where none is asked for. */
  getActionBindings(view?: string, column?: string, viewId?: string): OxParsedBinding[] {
    return this.getBindings(viewId).filter(
      (binding) =>
        !view || (oxStrEqCi(binding.view, view) && (!column || oxStrEqCi(binding.column, column))),
    );
  }

  override getActionEvents(
    viewId: string,
    outcome: OxRuleOutcome,
    view?: string,
    column?: string,
  ): OxBindingEvent[] {
    return this.getActionBindings(view, column, viewId).map((binding) => ({
      ...actionEvent(this, binding.view, outcome),
      column: binding.column,
    }));
  }
}

/** Disables a whole row or gives it a style. */
export class OxRowStateAction extends OxRowRuleAction {
  dataActionKind = OxRowRuleActionKind.rows;
  override executeOnAllRows = true;
  readonly state: { action?: OxRowRuleClass; exceptBindings: string[]; actionText: string } = {
    exceptBindings: [],
    actionText: '',
  };

  get action(): OxRowRuleClass | undefined {
    return this.state.action;
  }

  get actionText(): string {
    return this.state.actionText;
  }

  set actionText(actionText: string) {
    this.state.actionText = actionText;
  }

  /** The columns that stay enabled in a disabled row. */
  get exceptBindings(): string[] {
    return this.state.exceptBindings;
  }

  initialize(action: OxRowRuleClass, actionText = '', exceptBindings: string[] = []): void {
    Object.assign(this.state, { action, actionText, exceptBindings });
    this.dataActionKind =
      action === OxRowRuleClass.Disabled
        ? OxRowRuleActionKind.disableRow
        : OxRowRuleActionKind.rows;
  }

  override getActionEvents(viewId: string, outcome: OxRuleOutcome): OxBindingEvent[] {
    return [actionEvent(this, viewId, outcome)];
  }
}

/** Writes a value, or the value of another column, into columns. */
export class OxValueAction extends OxRowRuleAction {
  readonly dataActionKind = OxRowRuleActionKind.value;
  readonly state: { bindings: OxParsedBinding[]; value?: unknown; isBindingValue: boolean } = {
    bindings: [],
    isBindingValue: false,
  };

  get value(): unknown {
    return this.state.value;
  }

  get bindings(): OxParsedBinding[] {
    return this.state.bindings;
  }

  initialize(value: unknown, bindings: OxRuleBinding[], valueIsBinding = false): void {
    this.state.value = value;
    this.state.bindings = bindings.map(readBinding);
    this.state.isBindingValue = valueIsBinding && isString(value);
  }

  override getBindings(viewId = ''): OxParsedBinding[] {
    return inView(this.bindings, viewId);
  }

  override execute({ dataView }: OxRuleActionContext): void {
    for (const { view, column } of this.getBindings(dataView.id)) {
      const target = view ? dataLayer.model?.view(view) : undefined;
      if (target && column) {
        target.set(column, this.readValue());
      }
    }
  }

  private readValue(): unknown {
    const { value, isBindingValue } = this.state;
    if (!isBindingValue || !value) {
      return value;
    }
    const { view, column } = OxBindingService.parseBinding(value as string);
    return dataLayer.model?.view(view)?.get(column ?? '');
  }
}

/** Hides a page of the navigation until no rule that holds hides it. */
export class OxHidePageAction extends OxRowRuleAction {
  readonly dataActionKind = OxRowRuleActionKind.value;
  override executeOnFalseCondition = true;
  readonly state = { pageID: '' };

  get pageID(): string {
    return this.state.pageID;
  }

  initialize(pageId: string): void {
    this.state.pageID = pageId;
  }

  override execute({ result }: OxRuleActionContext): void {
    const { model } = dataLayer;
    const pages = model?.view('sysPages');
    const index = pages?.findRowIndex((page) => page['pageId'] === this.pageID) ?? -1;
    const hidden = result || Boolean(model?.views().some((view) => view.isAskedByRules(this)));
    if (pages && index >= 0 && pages.get('hide', index) !== hidden) {
      pages.set('hide', hidden, index);
      OxBindingEventService.broadcastEvent(OxEvents.OxTreeNodeVisibleStatus, {
        controlId: this.pageID,
        hidden,
      });
    }
  }

  override isSame(other: OxRowRuleAction): boolean {
    return other instanceof OxHidePageAction && other.pageID === this.pageID;
  }
}

/** Calls a function of the application whenever its rule holds. */
export class OxUserAction extends OxRowRuleAction {
  readonly dataActionKind = OxRowRuleActionKind.user;
  readonly state: { callback?: (context: OxRuleActionContext) => void } = {};

  initialize(callback: (context: OxRuleActionContext) => void): void {
    this.state.callback = callback;
  }

  override execute(context: OxRuleActionContext): void {
    this.state.callback?.(context);
  }
}

/** Switches another rule of the same view off until no rule that holds does so. */
export class OxDisableRuleAction extends OxRowRuleAction {
  readonly dataActionKind = OxRowRuleActionKind.disableRule;
  override executeOnFalseCondition = true;
  readonly state = { ruleId: '' };

  initialize(ruleId: string): void {
    this.state.ruleId = ruleId;
  }

  override execute({ dataView, result }: OxRuleActionContext): void {
    dataView.rules.disableRule(this.state.ruleId, result || dataView.isAskedByRules(this));
  }

  override isSame(other: OxRowRuleAction): boolean {
    return other instanceof OxDisableRuleAction && other.state.ruleId === this.state.ruleId;
  }
}

function isStatusAction(action: OxRowRuleStatusAction | undefined): boolean {
  return action !== undefined && statusActions.includes(action);
}

function readBinding(binding: OxRuleBinding): OxParsedBinding {
  return isString(binding) ? OxBindingService.getColumnBinding(binding, ownView) : binding;
}

function inView(bindings: OxParsedBinding[], viewId: string): OxParsedBinding[] {
  return bindings.map((binding) =>
    binding.view === ownView
      ? { view: viewId, column: binding.column, oxBinding: `[${viewId}].[${binding.column}]` }
      : binding,
  );
}

function actionEvent(
  action: OxRowRuleAction,
  view: string,
  { rule, result }: OxRuleOutcome,
): OxBindingEvent {
  return {
    event: OxBindingEventType.RowRule,
    view,
    currentRow: true,
    sourceType: OxBindingSourceType.DataView,
    rowRuleEventType: OxRowRuleEventType.Action,
    rowRuleData: { rule, action, result },
  };
}
