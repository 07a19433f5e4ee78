/** Runs what a user chooses in an action menu. The screen that has the menu hands it on. */
export interface MenuActionsPort {
  /** `selection` is what the menu was opened for: rows of a result list, or the viewer's document. */
  triggerAction(actionId: string, selection: unknown): void;
}
