import {
  ChangeDetectionStrategy,
  Component,
  TemplateRef,
  ViewChild,
  afterNextRender,
  inject,
} from '@angular/core';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxNavigationService } from '@platform/views/navigation/navigation-service';
import { OxView } from '@platform/views/view/view';
import { customers, lines, orders, pages, tabs } from './navigation-data';

/** Leads through customers, their orders and the lines of these. */
@Component({
  selector: 'app-test-navigation-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTextBox, OxView],
  template: `
    <ox-view [model]="view"><p>Not yet</p></ox-view>
    <ng-template #content>
      <p>
        Page <output>{{ navigation.getCurrentSysPage()?.pageId }}</output>
      </p>
      <ox-text-box id="name" labelText="Name" oxBinding="customers.name" />
      <ox-text-box id="city" labelText="City" oxBinding="customers.city" />
      <ox-text-box id="carrier" labelText="Carrier" oxBinding="orders.carrier" />
      <ox-text-box labelText="Article" oxBinding="lines.article" />
    </ng-template>
  `,
})
export class TestNavigationPage {
  protected readonly navigation = inject(OxNavigationService);
  protected readonly view: OxViewModel = { title: 'Sales' };
  @ViewChild('content', { static: true }) private readonly content!: TemplateRef<unknown>;

  constructor() {
    const dataModel = inject(OxDataViewModelService);
    const customerView = dataModel.add('customers', customers);
    const orderView = dataModel.add('orders', orders);
    orderView.setParent(customerView, [{ parentColumn: 'id', childColumn: 'customer' }]);
    dataModel
      .add('lines', lines)
      .setParent(orderView, [{ parentColumn: 'number', childColumn: 'order' }]);
    afterNextRender(() => {
      this.navigation.setTabContent(this.content);
      this.navigation.setNavigationData(pages, tabs);
    });
  }
}
