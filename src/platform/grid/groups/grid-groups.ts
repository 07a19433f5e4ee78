import { inject } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { OxInternationalizationService } from '@platform/core/language/internationalization-service';
import { dialogStrings } from '@platform/core/strings/dialog-strings';
import { displayValue } from '../columns/cell-text';
import { isOfKind } from '../columns/column-setup';
import type { OxGrid } from '../grid';
import type { OxGridColumn, OxGridGroupHeaderContext } from '../model/grid-column';
import { OxGridEvent } from '../model/grid-event';
import type { OxGridGroup, OxGridGroupKey, OxGridGrouping } from '../model/grid-state';
import { groupRows } from '../rows/data-query';

/** The line above the rows of a group. */
export interface OxGroupHeader {
  /** The same as long as the group is there. */
  id: string;
  group: OxGridGroup;
  key: OxGridGroupKey;
  /** The places of its first row, and behind its last one. */
  first: number;
  end: number;
  isExpanded: boolean;
  /** Whether it is the line below the rows, with what is computed of them. */
  isFoot?: boolean;
}

/** Groups the rows by columns that users choose, as well as which groups are open. */
export class OxGridGroups {
  /** The groups of all rows in hand, each before those inside it. */
  private headers: readonly OxGroupHeader[] = [];
  private readonly intl = inject(OxInternationalizationService);

  constructor(private readonly grid: OxGrid) {}

  get groupings(): OxGridGrouping[] {
    return this.grid.model.group ?? [];
  }

  /** Whether the rows have headers. Of those that a loader delivers by and by, neighbours are missing. */
  get areShown(): boolean {
    return this.groupings.length > 0 && this.grid.rows.areAllThere;
  }

  /** Changes whenever other groups are open, or get a line below their rows. */
  get state(): string {
    const { model, aggregates } = this.grid;
    const { expandedGroupRowsKey, groupsInitiallyExpanded } = model;
    return JSON.stringify([
      expandedGroupRowsKey,
      groupsInitiallyExpanded,
      this.groupings.length > 0 && aggregates.haveGroupFeet,
    ]);
  }

  /** Takes groupings over from the user. */
  change(groups: OxGridGrouping[]): void {
    const { grid } = this;
    grid.model.group = groups;
    grid.model.navigable = !groups.length;
    delete grid.model.expandedGroupRowsKey;
    grid.callBackEvent(OxGridEvent.groupChange, groups);
    grid.rearrange();
  }

  /** Groups by one more column, inside the groups that there are. */
  add(field: string | undefined): void {
    if (field && !this.groupings.some((grouping) => grouping.field === field)) {
      this.change([...this.groupings, { field, dir: 'asc' }]);
    }
  }

  toggle(header: OxGroupHeader): void {
    this.expand((other) => other.isExpanded !== (other === header));
    const event = header.isExpanded ? OxGridEvent.groupCollapse : OxGridEvent.groupExpand;
    this.grid.callBackEvent(event, { group: header.group });
  }

  /** Opens the groups around a row. */
  openAround(place: number): void {
    this.expand(({ isExpanded, first, end }) => isExpanded || (first <= place && place < end));
  }

  private expand(isWanted: (header: OxGroupHeader) => boolean): void {
    this.grid.model.expandedGroupRowsKey = this.headers.filter(isWanted).map(({ key }) => key);
    this.grid.updateRows();
  }

  /** What stands below each other: headers, and the places of the rows in open groups. */
  layOut(first: number, end: number): (number | OxGroupHeader)[] {
    this.headers = this.findHeaders();
    const hasFeet = this.grid.aggregates.haveGroupFeet;
    const result: (number | OxGroupHeader)[] = [];
    const open: OxGroupHeader[] = [];
    let place = first;
    const addRows = (until: number) => {
      while (place < until) {
        result.push(place++);
      }
    };
    /** Adds the rows up to a place, and a line below each group that ends there or before. */
    const goTo = (until: number) => {
      while (open.length && open.at(-1)!.end <= until) {
        const header = open.pop()!;
        addRows(header.end);
        if (hasFeet) {
          result.push({ ...header, id: `${header.id} foot`, isFoot: true });
        }
      }
      addRows(until);
    };
    for (const header of this.headers) {
      // Not on an earlier or later page, nor inside a closed group.
      if (header.end > place && header.first < end) {
        goTo(header.first);
        result.push(header);
        if (header.isExpanded) {
          open.push(header);
        } else {
          place = header.end;
        }
      }
    }
    goTo(end);
    return result;
  }

  titleOf(field: string): string {
    return this.grid.getString(this.columnOf(field)?.title) || field;
  }

  /** The column's title and the value, written as in its cells. */
  textOf(group: OxGridGroup): string {
    const column = this.columnOf(group.field);
    return `${this.titleOf(group.field)}: ${this.valueText(group, column) || "''"}`;
  }

  /** Draws the header in place of that text. */
  templateOf({ field }: OxGridGroup): TemplateRef<OxGridGroupHeaderContext> | undefined {
    return this.columnOf(field)?.groupOptions?.template;
  }

  contextOf(group: OxGridGroup): OxGridGroupHeaderContext {
    return {
      $implicit: group,
      group,
      column: this.columnOf(group.field)!,
      aggregates: this.grid.aggregates.of(group),
    };
  }

  private valueText(group: OxGridGroup, column: OxGridColumn | undefined): string {
    if (!column) {
      return String(group.value ?? '');
    }
    if (isOfKind(column, 'boolean')) {
      return group.value ? dialogStrings.yes : dialogStrings.no;
    }
    return String(displayValue(column, group.rows[0], this.intl));
  }

  private columnOf(field: string): OxGridColumn | undefined {
    return this.grid.columns.source.find((column) => column.field === field);
  }

  private findHeaders(): OxGroupHeader[] {
    const { rows, model } = this.grid;
    const { expandedGroupRowsKey, groupsInitiallyExpanded } = model;
    const expanded = expandedGroupRowsKey && new Set(expandedGroupRowsKey.map(idOf));
    const headersOf = (
      groups: readonly OxGridGroup[],
      parentGroupKeys: OxGridGroupKey[],
      start: number,
    ): OxGroupHeader[] => {
      let end = start;
      return groups.flatMap((group) => {
        const { field, value } = group;
        const key = { field, value, parentGroupKeys };
        const first = end;
        end += group.rows.length;
        const id = idOf(key);
        const isExpanded = expanded ? expanded.has(id) : groupsInitiallyExpanded !== false;
        const isInnermost = parentGroupKeys.length + 1 === this.groupings.length;
        const inner = isInnermost ? [] : (group.items as OxGridGroup[]);
        const header = { id, group, key, first, end, isExpanded };
        return [header, ...headersOf(inner, [...parentGroupKeys, { field, value }], first)];
      });
    };
    const groups = groupRows(rows.list, this.groupings, rows.readValue) as OxGridGroup[];
    return headersOf(groups, [], rows.offset);
  }
}

function idOf({ field, value, parentGroupKeys = [] }: OxGridGroupKey): string {
  return JSON.stringify([field, value, parentGroupKeys]);
}
