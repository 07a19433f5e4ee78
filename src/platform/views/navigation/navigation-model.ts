import type { TemplateRef } from '@angular/core';
import type { OxComponentModel } from '@platform/components/base/component-model';
import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxModel } from '@platform/core/objects/model-object';
import type { OxDataRow } from '@platform/data/tables/data-row';

/** What a row of the pages describes: a page, or a part of one. */
export enum OxVirtualPageType {
  Page = 'page',
  Card = 'card',
  List = 'list',
  Field = 'field',
  CardStack = 'cardstack',
}

/** Whether a page's node is open at first. */
export enum OxExpandInNavigation {
  Open = 'Open',
  Closed = 'Closed',
}

/** How many levels of the navigation tree are open at first; any other value means all. */
export enum OxNavigationLevel {
  None = 'None',
  One = 'One',
  Two = 'Two',
}

/** One data-driven page, or a card, list, field or card stack of a page. */
export interface OxSysPage extends OxDataRow {
  pageId: string;
  /** Missing on the root page. */
  parentPageId?: string;
  tabId?: string;
  /** The caption in the navigation. */
  itemCaption?: string;
  /** The title of the view while the page is current. */
  pageCaption?: string;
  /** Bindings joined by commas; the first one names the page's data. */
  oxBinding?: string;
  oxBindingPeerOrder?: number | string;
  entityType?: string;
  isEntityList?: boolean;
  virtualPageType?: OxVirtualPageType;
  parentCardStackId?: string;
  isVisibleInLegacyTree?: boolean;
  expandNavigationLevels?: OxNavigationLevel;
  expandInNavigation?: OxExpandInNavigation;
  pageLevelStdToolOnly?: boolean;
  hide?: boolean;
  fields?: { id: string; text?: string; oxBinding?: string }[];
}

/** One top-level tab of data-driven pages. */
export interface OxSysTab extends OxDataRow {
  tabId: string;
  tabName?: string;
  defaultTab?: boolean;
  page?: string;
  oxBinding?: string;
}

/** A node of the navigation tree. */
export interface OxNavDataItem {
  id: string | number;
  /** The places on the way from the top, such as "0_2_1". */
  nodeIndex?: string;
  text?: string;
  pageId: string;
  parentPageId?: string;
  pageCaption?: string;
  oxBinding?: string;
  pageLevelStdToolOnly?: boolean;
  expandInNavigation?: OxExpandInNavigation;
  nodes?: OxNavDataItem[];
}

/** A page as the navigation knows it: its row, or its node. */
export type OxNavigationPage = OxSysPage | OxNavDataItem;

/** Whether a page is hidden, as rules and grids tell it. */
export interface OxPageVisibility {
  controlId: string;
  hidden: boolean;
}

/** What a column of the pages' data is called. */
export interface OxColumnCaption {
  oxBinding: string;
  caption: string;
}

/** What the navigation asks of the live crumb bar. */
export interface OxCrumbBar {
  navigateTo(pageId: string): void;
  /** Begins at the root again; after a change of the tab, at the page viewed last in it. */
  reLoadCrumb(addedMode?: boolean, tabChange?: boolean): void;
  reloadCaption(): void;
  refreshDropdownItems(): void;
}

/** What the navigation asks of the live tree. */
export interface OxTreeNavigation {
  selectionChange(args: { event: { dataItem: { pageId: string }; index: string } }): void;
  /** Takes over which nodes are open, and which disabled. */
  expandedKeyChange(): void;
}

export interface OxCrumbBarNavModel extends OxValueModel {
  /** The top pages of the current tab. */
  items?: OxNavDataItem[];
}

/** What stands beside the pages of a tab in place of the usual tree. */
export interface OxTabTreeTemplate {
  /** The id of a component that the component factory knows. */
  component: string;
  componentModel?: OxComponentModel;
}

export interface OxNavigationModel extends OxModel {
  /** The ids of the data views of the pages and of the tabs. */
  sysPageDataView: string;
  sysTabDataView: string;
  useLegacyNavTree?: boolean;
  currentSysPage?: OxNavigationPage;
  /** The models of the navigation's components, while these live. */
  crumbBarNavModel?: OxCrumbBarNavModel;
  treeNavModel?: OxComponentModel;
  tabStripNavModel?: OxComponentModel;
  tabStripNavMobileModel?: OxComponentModel;
  /** The content for the current page inside a tab. */
  tabContentTemplate?: TemplateRef<unknown>;
  topRowContentTemplate?: TemplateRef<unknown>;
}
