import type { OxActionItem } from './action-items';

/**
 * What a card adds to the actions of its screen, or does in their place. All of it ends with the
 * card, since the screen may show the same actions in another one later.
 */
export class AddedActions {
  /** The card's own records, and those of the screen whose places they have taken. */
  private readonly own = new Map<OxActionItem, OxActionItem | undefined>();
  /** What the screen's own records did before. */
  private readonly served = new Map<OxActionItem, OxActionItem['onAction']>();

  constructor(private readonly card: { model: { actionData?: OxActionItem[] } }) {}

  get list(): OxActionItem[] {
    return (this.card.model.actionData ??= []);
  }

  find(id: string): OxActionItem | undefined {
    return this.list.find((action) => action.id === id);
  }

  add(action: OxActionItem): void {
    this.own.set(action, undefined);
    this.list.push(action);
  }

  addFirst(action: OxActionItem): void {
    this.own.set(action, undefined);
    this.list.unshift(action);
  }

  /** Lets the screen's own action do the work, where it has one; else adds that of the card. */
  addOrServe(action: OxActionItem, work = action.onAction): void {
    const present = this.find(action.id);
    if (present) {
      this.served.set(present, present.onAction);
      present.onAction = work;
    } else {
      this.add(action);
    }
  }

  replace(present: OxActionItem, action: OxActionItem): void {
    this.own.set(action, present);
    this.list[this.list.indexOf(present)] = action;
  }

  /** Gives the screen its actions back. */
  removeAll(): void {
    const { list, own, served } = this;
    const former = list.flatMap((action) => (own.has(action) ? (own.get(action) ?? []) : action));
    list.splice(0, list.length, ...former);
    // Hot keys may still hold them.
    own.forEach((_former, action) => (action.onAction = undefined));
    served.forEach((onAction, action) => (action.onAction = onAction));
  }
}
