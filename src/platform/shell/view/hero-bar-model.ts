import type { OxComponentModel } from '@platform/components/base/component-model';
import type { OxBoundItem } from '@platform/data/binding/binding-component-service';
import type { OxDropdownButtonModel } from '../actions/dropdown-button';

/** How an item of the hero bar is laid out. */
export enum OxHeroItemType {
  /** The value alone. */
  Value = 'value',
  /** The caption, then the value. */
  Caption = 'caption',
}

export interface OxHeroItem extends OxBoundItem {
  id?: string;
  /** A text, or the string id of one. */
  text?: string;
  type?: OxHeroItemType;
  /** Set on the records that the bar makes of its items. */
  isHeroBarItem?: boolean;
}

export interface OxHeroBarModel extends OxComponentModel {
  items?: OxHeroItem[];
  /** The list of the items that find no room; built by the bar. */
  actions?: OxDropdownButtonModel;
}
