/*
 * Fills three linked data views and hands the sample pages and tabs to the navigation service,
 * which gets one template as the content for its tabs. The text boxes in that template are bound
 * to the views, so they follow the current rows. The views are set up in the constructor, the
 * navigation a moment later in a timer.
 */
import { ChangeDetectionStrategy, Component, TemplateRef, ViewChild, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { of } from 'rxjs';
import { OxTextBox } from '@platform/components/text-box/text-box';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxViewModel } from '@platform/shell/view/view-model';
import { OxNavigationService } from '@platform/views/navigation/navigation-service';
import { OxView } from '@platform/views/view/view';
import { customers, lines, orders, pages, tabs } from './navigation-data';

/**
 * Leads through customers, their orders and the lines of these. With the query "?tree=true" the pages
 * stand in the older tree.
 */
@Component({
  selector: 'app-test-navigation-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTextBox, OxView],
  template: `
    <ox-view [model]="view">The navigation isn't there yet.</ox-view>
    <ng-template #content>
      <p>
        This is the page <output>{{ navigation.getCurrentSysPage()?.pageId }}</output>
      </p>
      <ox-text-box labelText="Name" oxBinding="customers.name" />
      <ox-text-box labelText="City" oxBinding="customers.city" />
      <ox-text-box labelText="Carrier" oxBinding="orders.carrier" />
      <ox-text-box labelText="Article" oxBinding="lines.article" />
      <p>
        <button type="button" (click)="save()">Save</button>
        <label><input type="checkbox" #lock (change)="isLocked = lock.checked" /> Stay here</label>
      </p>
    </ng-template>
  `,
})
export class TestNavigationPage {
  protected readonly navigation = inject(OxNavigationService);
  /**
   * This model is given to the view, while the navigation gets its pages separately through the
   * service.
   */
  protected readonly view: OxViewModel = {
    title: 'Sales',
    actions: { data: [{ id: 'print', caption: 'Print', showInToolBar: true }] },
  };
  /** Whether changes of the tab are refused. */
  protected isLocked = false;
  private readonly dataModel = inject(OxDataViewModelService);
  /**
   * A static query is resolved before the first change detection, but after the constructor, which
   * is why the constructor can't read it directly.
   */
  @ViewChild('content', { static: true }) private readonly content!: TemplateRef<unknown>;

  constructor() {
    const { dataModel, navigation } = this;
    const customerView = dataModel.add('customers', customers);
    const orderView = dataModel.add('orders', orders);
    // Order 12 has customer 1, so it belongs to the customer with id 1. The lines are tied to the
    // orders in the same way, which makes a chain of three views.
    orderView.setParent(customerView, { parentColumn: 'id', childColumn: 'customer' });
    dataModel
      .add('lines', lines)
      .setParent(orderView, { parentColumn: 'number', childColumn: 'order' });
    const { tree } = inject(ActivatedRoute).snapshot.queryParams;
    // Query values are texts, so "tree=false" turns the older tree on as well; leave the parameter
    // out or empty for the newer one.
    navigation.useLegacyNavTree = !!tree;
    // Applications get them from the server, when the view is there.
    setTimeout(() => {
      navigation.setTabContent(this.content);
      navigation.setNavigationData(pages, tabs);
      // The function reads the lock at each attempt, so the checkbox takes effect without a new
      // registration. It emits true to let the change pass, and false while "Stay here" is ticked.
      navigation.sysTabsView!.onRowChanging(() => of(!this.isLocked));
    });
  }

  protected save(): void {
    this.dataModel.views().forEach((view) => view.commit());
  }
}
