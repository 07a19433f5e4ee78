/*
 * Lists the chips of a field in a slide-out, where they can be searched, removed or cleared. Two
 * lists work together: allChips holds what is left in total, and the model's chips hold the part
 * that matches the search and is shown. Searching derives the second from the first, so removing
 * and clearing have to keep both in step. The owner is told of each change at once, not when the
 * panel closes.
 */
import { ChangeDetectionStrategy, Component, EventEmitter, Output } from '@angular/core';
import type { OnInit } from '@angular/core';
import type {
  OxComponentEventArgs,
  OxComponentEventHandler,
} from '@platform/components/base/component-model';
import { OxButton } from '@platform/components/button/button';
import { OxChipSelect } from '@platform/extras/chip-select/chip-select';
import { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import type { OxRemoveChipEvent } from '@platform/components/multi-select/multi-select';
import { OxLocalizationService } from '@platform/core/language/localization-service';
import { OxSearchBox } from '@platform/inputs/search-box/search-box';
import type { OxSearchBoxModel } from '@platform/inputs/search-box/search-box';
import { filterByText } from '@platform/kit/list/list-navigation';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxSlidingPanelModel } from '@platform/shell/slide-outs/sliding-panel-model';
import { OxBaseSlidingPanelComponent } from '@platform/views/base-sliding-panel';

export interface OxViewMorePanelModel extends OxSlidingPanelModel {
  /** The chips that are shown: a list of the panel's own. */
  chips?: readonly unknown[];
  /**
   * In dual mode a chip is a record and its text is looked up by chipDisplayText; otherwise the
   * chip is its own text.
   */
  mode?: OxChipSelectionMode;
  /** The fields of a chip's id and text, where chips are records. */
  chipId?: string;
  chipDisplayText?: string;
  /** Whether the chips can only be looked at. */
  isFixed?: boolean;
  /** Told at once, with the removed chip as the event. */
  oxOnRemoveChip?: OxComponentEventHandler;
  oxOnChipClick?: OxComponentEventHandler;
  oxOnClearAll?: OxComponentEventHandler;
}

export const viewMorePanelStrings = {
  $id: 'ox.viewmorepanel',
  $source: 'Quarl',
  searchTitle: 'Search',
  searchPlaceholder: 'Search...',
  clearAll: 'Clear All',
};

OxLocalizationService.registerStrings(viewMorePanelStrings);

/** All chips of a field that has no room for them, to be searched and removed. */
@Component({
  selector: 'ox-view-more-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxBaseSlidingPanelComponent, OxButton, OxChipSelect, OxSearchBox],
  templateUrl: './view-more-panel.html',
  styleUrl: './view-more-panel.scss',
})
export class OxViewMorePanel extends OxBasePanel<OxViewMorePanelModel> implements OnInit {
  @Output() readonly oxOnClearAll = new EventEmitter<OxComponentEventArgs>();

  protected readonly strings = viewMorePanelStrings;
  protected readonly searchModel: OxSearchBoxModel = {
    title: `${viewMorePanelStrings.$id}~searchTitle`,
    placeholder: `${viewMorePanelStrings.$id}~searchPlaceholder`,
    searchValue: '',
    debounceTime: 200,
    oxOnValueChange: ({ event }: OxComponentEventArgs) => this.search(event as string),
  };
  /** Every chip that was not removed, whatever is searched. */
  private allChips: unknown[] = [];

  override getDefaultModel(): Partial<OxViewMorePanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxViewMorePanel',
      configKey: 'ox-view-more-panel',
      chips: [],
      onOkHandler: () => undefined,
      onCancelHandler: () => undefined,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // A copy, because removals cut chips out of it and the list passed in must stay as it is.
    this.allChips = [...(this.model.chips ?? [])];
  }

  /**
   * An arrow function, so that it keeps its object when filterByText calls it. In dual mode with
   * the field chipDisplayText, a record with the text Lee gives Lee; a missing text gives an empty
   * one and not the word undefined.
   */
  private readonly textOf = (chip: unknown): string => {
    const { chipDisplayText, mode } = this.model;
    const text =
      mode === OxChipSelectionMode.Dual
        ? (chip as Record<string, unknown>)[chipDisplayText ?? '']
        : chip;
    return String(text ?? '');
  };

  private search(term: string): void {
    // Starts from the full list each time, so that a shorter term brings back chips that a longer
    // one had hidden.
    this.model.chips = filterByText(this.allChips, term, this.textOf);
  }

  /** The chip list tells it inside its own event. */
  protected removeChip({ event }: OxComponentEventArgs): void {
    const { dataItem } = (event as OxComponentEventArgs).event as OxRemoveChipEvent;
    const text = this.textOf(dataItem);
    const index = this.allChips.findIndex((chip) => this.textOf(chip) === text);
    // Without this test an index of -1 would make splice cut off the last chip.
    if (index >= 0) {
      this.allChips.splice(index, 1);
    }
    this.oxEventHandler('oxOnRemoveChip', dataItem);
  }

  /**
   * Takes over the list that the chip select reports. During a search that is just the matching
   * part, so allChips must not be set from it.
   */
  protected takeChips({ event }: OxComponentEventArgs): void {
    this.model.chips = (event as OxComponentEventArgs).event as unknown[];
  }

  protected clearAll(args: OxComponentEventArgs): void {
    // Empties both lists, including chips that the search hides; if this one kept its chips, the
    // next search would show them again.
    this.allChips = [];
    this.model.chips = [];
    this.oxEventHandler('oxOnClearAll', args);
  }
}
