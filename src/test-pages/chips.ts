/*
 * Shows a list of chosen customers as chips, three at most in the line, and offers a slide-out
 * with all of them when the chip control reports that there are more. The customers array is the
 * one source for both: changes from the chip control and from the slide-out replace it with a new
 * array.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxButton } from '@platform/components/button/button';
import { OxChipSelect } from '@platform/extras/chip-select/chip-select';
import { OxChipSelectionMode } from '@platform/extras/chip-select/chip-selection-mode';
import { OxViewMorePanel } from '@platform/extras/search-chips/view-more-panel';
import type { OxViewMorePanelModel } from '@platform/extras/search-chips/view-more-panel';
import { OxShellService } from '@platform/shell/shell-service';

interface Customer {
  id: number;
  name: string;
}

/** Chosen customers: the first ones in a line, all of them in a slide-out. */
@Component({
  selector: 'app-test-chips',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxChipSelect],
  template: `
    <section>
      <ox-chip-select
        aria-label="Customers"
        textField="name"
        valueField="id"
        [value]="customers"
        [maxChipsDisplayCount]="3"
        (oxOnMaxChips)="hasMore = $event.event.event"
        (oxOnValueChange)="customers = $event.event.event"
      />
      @if (hasMore) {
        <ox-button labelText="All customers" (oxOnClick)="showAll()" />
      }
    </section>
  `,
  styles: `
    section {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 8px;
      margin-bottom: 24px;
    }
  `,
})
export class TestChips {
  protected hasMore = false;
  /**
   * Ids are positions in the text, so Smith is 0 and Jones is 2.
   */
  protected customers: Customer[] =
    'Smith SMALL Jones Keller Costa Martin Lee Weber Association-of-the-independent-paper-makers'
      .split(' ')
      .map((name, id) => ({ id, name }));
  private readonly shellService = inject(OxShellService);

  protected showAll(): void {
    const model: OxViewMorePanelModel = {
      title: 'Selected Chips',
      width: 360,
      mode: OxChipSelectionMode.Dual,
      chipId: 'id',
      chipDisplayText: 'name',
      chips: [...this.customers],
      // Compares by identity, not by id. That works because the copy handed to the panel is
      // shallow and holds the same customer objects.
      oxOnRemoveChip: ({ event }: OxComponentEventArgs) => {
        this.customers = this.customers.filter((customer) => customer !== event);
      },
      oxOnClearAll: () => (this.customers = []),
      // The handler refers to the model it is part of, which is fine since it runs only after the
      // constant is assigned; the panel to close is named by that same object.
      onCancelHandler: () => this.shellService.popSlidePanel(model),
    };
    this.shellService.showSlidePanel(OxViewMorePanel, model);
  }
}
