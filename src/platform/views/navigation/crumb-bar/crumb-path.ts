import { oxIsOneOfCi } from '@platform/core/utils/text';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxNavDataItem, OxSysPage } from '../navigation-model';
import { captionValue, valueText } from '../page-caption';
import type { WriteDate } from '../page-caption';
import { findWayToPage, splitBindings } from '../page-tree';
import type { OxCrumbDropDownItem, OxCrumbItem } from './crumb-item';

/** What a path is worked out from. */
export interface OxCrumbPathSource {
  /** The top pages of the tab. */
  nodes: readonly OxNavDataItem[];
  /** The first page of all tabs, which lists the records that they are about. */
  rootPage: OxSysPage;
  currentPageId: string;
  hiddenPages: readonly string[];
  /** Whether the record chosen in the root list counts, though the tab still shows another one. */
  isRootRecordChosen: boolean;
  writeDate: WriteDate;
}

/** Records that a step lists, with the page that shows them. */
interface RecordList {
  view: OxDataView;
  oxBinding?: string;
  node: OxNavDataItem;
  isOfRoot: boolean;
}

/** The record that is chosen in a list. The list of the first page may not hold it. */
interface ChosenRecord {
  row?: OxDataRow;
  text: string;
  isListed: boolean;
}

export function viewOfPage(oxBinding: string | undefined): OxDataView | undefined {
  const [binding] = splitBindings(oxBinding);
  return dataLayer.model?.view(OxBindingService.parseBinding(binding));
}

/** What a record is called: the value of the page's column, or those of several. */
export function recordText(
  row: OxDataRow | undefined,
  oxBinding: string | undefined,
  writeDate: WriteDate,
): string {
  const values = splitBindings(oxBinding).map(
    (binding) => row?.[OxBindingService.parseBinding(binding).column ?? ''],
  );
  return row && values.length > 1
    ? values.map((value) => captionValue(value, writeDate)).join(' - ')
    : valueText(values[0], writeDate);
}

/**
 * The way to the current page: the first page, the record chosen there, and so on down to the page above
 * the current one. Each step lists what else may be chosen after it.
 */
export class OxCrumbPath {
  /** The nodes from the top one down to that of the current page. */
  private readonly way: OxNavDataItem[];
  private readonly topNode: OxNavDataItem;

  constructor(private readonly source: OxCrumbPathSource) {
    this.way = findWayToPage(source.nodes, source.currentPageId);
    this.topNode = this.way[0] ?? source.nodes[0];
  }

  /** The steps. While the record at the top is new there is only the first, without a list. */
  build(title: string, isTopRecordNew: boolean): OxCrumbItem[] {
    const { topNode, source } = this;
    const root: OxCrumbItem = {
      id: '0',
      pageId: source.rootPage.pageId,
      title,
      reqItem: { isData: false },
      navData: topNode,
      oxBinding: topNode.oxBinding,
      hasDropDownItems: false,
    };
    const crumbs = [root];
    if (isTopRecordNew) {
      return crumbs;
    }
    root.hasDropDownItems = this.hasEntries(root);
    for (const node of this.way.slice(0, -1)) {
      const last = crumbs[crumbs.length - 1];
      if (!last.hasDropDownItems) {
        break;
      }
      const crumb = this.createCrumb(node, last);
      crumb.hasDropDownItems = this.hasEntries(crumb);
      crumbs.push(crumb);
    }
    return crumbs;
  }

  private createCrumb(node: OxNavDataItem, parentItem: OxCrumbItem): OxCrumbItem {
    const list = this.recordsBehind(parentItem);
    if (!list) {
      return {
        id: String(node.id),
        pageId: node.pageId,
        title: node.text ?? '',
        reqItem: { isData: false, parentItem },
        navData: node,
        oxBinding: node.oxBinding,
        hasDropDownItems: false,
      };
    }
    const { row, text } = this.findChosenRecord(list);
    return {
      id: String(Math.max(list.view.data.indexOf(row!), 0)),
      title: text,
      reqItem: { isData: true, parentItem },
      navData: node,
      oxBinding: parentItem.oxBinding,
      hasDropDownItems: false,
    };
  }

  private hasEntries(crumb: OxCrumbItem): boolean {
    const list = this.recordsBehind(crumb);
    return list ? list.view.hasData() : this.pagesBehind(crumb).length > 0;
  }

  /** What may be chosen after a step. */
  list(crumb: OxCrumbItem): OxCrumbDropDownItem[] {
    const list = this.recordsBehind(crumb);
    if (!list) {
      return this.pagesBehind(crumb).map((node) => ({
        id: node.id,
        description: node.text ?? '',
        navData: node,
        active: this.way.includes(node),
      }));
    }
    const { view, oxBinding, node: navData } = list;
    const { row: chosenRow, text, isListed } = this.findChosenRecord(list);
    const records = view.data.map((dataRow) => ({
      dataRow,
      description: this.textOf(dataRow, oxBinding),
    }));
    if (!isListed) {
      records.unshift({ dataRow: chosenRow!, description: text });
    }
    return records.map(({ dataRow, description }, id) => ({
      id,
      description,
      active: dataRow === chosenRow,
      navData,
      isBindingData: true,
      parentCrumbItem: crumb,
      dataView: view,
      dataRow,
    }));
  }

  private pagesBehind({ navData, pageId }: OxCrumbItem): OxNavDataItem[] {
    const nodes = pageId === this.source.rootPage.pageId ? [] : (navData.nodes ?? []);
    return nodes.filter((node) => oxIsOneOfCi(node.pageId, this.source.hiddenPages) < 0);
  }

  /** The first page lists records, and so does a page whose next one shows other data than it does. */
  private recordsBehind({ reqItem, navData }: OxCrumbItem): RecordList | undefined {
    if (reqItem.isData) {
      return undefined;
    }
    if (!reqItem.parentItem) {
      return listRecords(this.source.rootPage.oxBinding, this.topNode, true);
    }
    const { nodes = [], oxBinding } = navData;
    const next = nodes.find((node) => this.way.includes(node)) ?? nodes[0];
    return next?.oxBinding === oxBinding ? undefined : listRecords(next?.oxBinding, next);
  }

  /** In the list of the first page, that is the record that the tab shows. */
  private findChosenRecord({ view, oxBinding, isOfRoot }: RecordList): ChosenRecord {
    const row = view.curDataRow;
    const current = { row, text: this.textOf(row, oxBinding), isListed: true };
    const { topNode, source } = this;
    const topRow = viewOfPage(topNode.oxBinding)?.curDataRow;
    const topText = this.textOf(topRow, topNode.oxBinding);
    if (!isOfRoot || source.isRootRecordChosen || topRow === row || !topText) {
      return current;
    }
    const listedRow = view.findRow((other) => this.textOf(other, oxBinding) === topText);
    return { row: listedRow ?? topRow, text: topText, isListed: !!listedRow };
  }

  private textOf(row: OxDataRow | undefined, oxBinding: string | undefined): string {
    return recordText(row, oxBinding, this.source.writeDate);
  }
}

function listRecords(
  oxBinding: string | undefined,
  node: OxNavDataItem,
  isOfRoot = false,
): RecordList | undefined {
  const view = viewOfPage(oxBinding);
  return view && { view, oxBinding, node, isOfRoot };
}
