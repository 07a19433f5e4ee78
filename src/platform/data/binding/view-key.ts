import { OxBindingService } from './binding-service';

/** The form in which view ids are compared: without brackets, in lower case. */
export function viewKey(viewId: string): string {
  return OxBindingService.parseBinding(viewId, true).view.toLowerCase();
}

/** View ids, or a function that gives them whenever they are needed. */
export type OxViewFilter = readonly string[] | (() => readonly string[] | undefined);

/** Whether a view is among the given ones. */
export function isViewAmong(viewId: string, views: OxViewFilter | undefined): boolean {
  const ids = typeof views === 'function' ? views() : views;
  return ids?.some((id) => viewKey(id) === viewKey(viewId)) ?? false;
}
