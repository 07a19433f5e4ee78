/*
 * Says which comparisons users can choose from for dates, numbers and texts. Each of the three
 * lists begins with the common operators and adds those of its kind, in the order of the array.
 * The lists are built anew with each call, so a caller that changes one doesn't affect another.
 * Their texts are for users, while their values are the operators of conditions, except for
 * "between".
 */
import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import type { OxGridOperator } from '../model/grid-state';
import { gridStrings } from '../model/grid-strings';

/** What a user can choose to compare by. "between" stands for two conditions. */
export type OxGridFilterOperator = OxGridOperator | 'between';

export interface OxGridOperatorItem {
  text: string;
  value: OxGridFilterOperator;
}

/** Lists the ways to compare values of each kind. */
@Injectable({ providedIn: 'root' })
export class OxGridCustomFilterService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxGridCustomFilterService', configKey: 'ox.grid.custom.filters' };
  }

  /**
   * "isnull" and "isnotnull" are among operatorsWithoutValue; the other three compare with
   * something that is entered. What is added here appears in the lists of all three kinds.
   */
  getCommonOperators(): OxGridOperatorItem[] {
    return [
      { text: gridStrings.equal, value: 'eq' },
      { text: gridStrings.notEqual, value: 'neq' },
      { text: gridStrings.isNull, value: 'isnull' },
      { text: gridStrings.isNotNull, value: 'isnotnull' },
      { text: gridStrings.between, value: 'between' },
    ];
  }

  /**
   * Has the same operators as the list for numbers, but with texts that speak of before and after.
   * Filters of days use it with and without times, through OxGridDayFilter.
   */
  dateFilterOperators(): OxGridOperatorItem[] {
    return [
      ...this.getCommonOperators(),
      { text: gridStrings.isAfterEq, value: 'gte' },
      { text: gridStrings.isAfter, value: 'gt' },
      { text: gridStrings.isBeforeEq, value: 'lte' },
      { text: gridStrings.isBefore, value: 'lt' },
    ];
  }

  numericFilterOperators(): OxGridOperatorItem[] {
    return [
      ...this.getCommonOperators(),
      { text: gridStrings.isGte, value: 'gte' },
      { text: gridStrings.isGt, value: 'gt' },
      { text: gridStrings.isLte, value: 'lte' },
      { text: gridStrings.isLt, value: 'lt' },
    ];
  }

  /**
   * Leaves out the four operators of order that dates and numbers have. "isempty" and "isnotempty"
   * stand beside the checks for null because a text of no letters is not null; they need no value
   * either.
   */
  textFilterOperators(): OxGridOperatorItem[] {
    return [
      ...this.getCommonOperators(),
      { text: gridStrings.contains, value: 'contains' },
      { text: gridStrings.notContains, value: 'doesnotcontain' },
      { text: gridStrings.startsWith, value: 'startswith' },
      { text: gridStrings.endsWith, value: 'endswith' },
      { text: gridStrings.isEmpty, value: 'isempty' },
      { text: gridStrings.isNotEmpty, value: 'isnotempty' },
    ];
  }
}
