import type { Observable } from 'rxjs';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import type { OxValueModel } from '@platform/components/base/value-component';
import type { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import type { OxMultiFieldModel } from '@platform/extras/chip-select/multi-field-columns';

/** A chip that stands for a record. */
export interface OxSearchChip {
  chipId: string;
  chipDisplayText: string;
}

/** A text, or a record where the mode says so. */
export type OxSelectedChip = string | OxSearchChip;

export interface OxSearchChipSelectionModel
  extends OxValueModel<OxSelectedChip[]>, OxMultiFieldModel {
  /** The records that stored ids are looked up in. */
  data?: readonly unknown[];
  /** Every chip, in the order of adding; `value` holds those that are shown. */
  chips?: OxSelectedChip[];
  mode?: OxChipSelectionMode;
  /** Whether chips beyond the first line can be reached through the "more" button. */
  showViewMoreOnResize?: boolean;
  /** How many chips are shown; without it, or with 0, all are. */
  maxChipsDisplayCount?: number;
  /** Whether the column holds the chips as one text, parted by the delimiter. */
  isDelimited?: boolean;
  singularLabelText?: string;
  pluralLabelText?: string;
  emptyLabelText?: string;
  /** Why entries are refused. */
  errorMessage?: string;
  /** The names of the fields of a chip's id and text. */
  chipId?: string;
  chipDisplayText?: string;
  valuePrimitive?: boolean;
  /**
   * Answers which of the typed entries count: texts, records or, for chips of several fields, lists of
   * these.
   */
  onChipValidation?: (entries: string[]) => Promise<readonly unknown[] | undefined>;
  /** Takes the typed text over, and adds chips itself; answers whether it could. */
  onAutoSearch?: (text: string, model: OxSearchChipSelectionModel) => Observable<boolean>;
  oxOnBeforeRemoveChip?: OxComponentEventHandler;
  oxOnAfterRemoveChip?: OxComponentEventHandler;
  oxOnSearchBarClick?: OxComponentEventHandler;
  oxOnRemoveChip?: OxComponentEventHandler;
  oxOnChipClick?: OxComponentEventHandler;
  oxOnPopupOpen?: OxComponentEventHandler;
  oxOnViewMorePanelChipClick?: OxComponentEventHandler;
  oxOnViewMorePanelRemoveChip?: OxComponentEventHandler;
  oxOnViewMorePanelClearAllButtonClick?: OxComponentEventHandler;
}
