import { Injectable } from '@angular/core';
import type { OxActionItem } from './action-items';

const templateKeyword = 'template_';

/** What a template tool decides for the built-in tools of its type. */
const overridableProperties = [
  'sequence',
  'showInSecondaryToolBar',
  'showInToolBar',
  'icon',
  'caption',
  'imageUrl',
  'captionResourceId',
  'style',
  'actionIcon',
  'shortCut',
] as const satisfies readonly (keyof OxActionItem)[];

/**
 * Keeps the template tools: actions that are not shown themselves but change the look and place of
 * the built-in tools of the same type.
 */
@Injectable({ providedIn: 'root' })
export class OxTemplateTools {
  private overriddenTools: OxActionItem[] = [];

  clear(): void {
    this.overriddenTools = [];
  }

  /**
   * Takes the template tools out of a list and remembers them. While some are remembered, other
   * lists stay as they are.
   */
  takeFrom<T extends readonly OxActionItem[] | undefined>(items: T): T | OxActionItem[] {
    if (!items || this.overriddenTools.length > 0) {
      return items;
    }
    this.overriddenTools = items.filter(isTemplate).map((item) => ({ ...item }));
    return items.filter((item) => !isTemplate(item));
  }

  /** Writes what the templates say into the tools of their types. */
  applyTo(items: readonly OxActionItem[]): void {
    for (const item of items) {
      const type = item.sysType && (templateKeyword + item.sysType).toLowerCase();
      const template =
        type && this.overriddenTools.find(({ sysType }) => sysType?.toLowerCase() === type);
      if (template) {
        for (const property of overridableProperties) {
          const value = template[property];
          if (value !== undefined && value !== null && value !== item[property]) {
            Object.assign(item, { [property]: value });
          }
        }
      }
    }
  }
}

function isTemplate({ sysType }: OxActionItem): boolean {
  return !!sysType?.startsWith(templateKeyword);
}
