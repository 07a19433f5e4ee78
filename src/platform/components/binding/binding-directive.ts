/*
 * Renders an ng-template with the current row of a data view as its context. Setting the binding
 * looks the view up, fills the context and subscribes to binding events before the template is
 * rendered. Later events only overwrite fields of that same context object, so the rendered
 * template shows the new row at the next change detection without being built again. A view that
 * is added after the binding was set is picked up through its event.
 */
import { Directive, Input, TemplateRef, ViewContainerRef, inject } from '@angular/core';
import type { Subscription } from 'rxjs';
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxBindingEvent, OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataRow } from '@platform/data/tables/data-row';
import type { OxDataView } from '@platform/data/views/data-view';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';

interface OxBindingDirectiveModel extends OxDirectiveModel {
  oxBinding?: string;
}

export interface OxBindingContext {
  /** The current row of the view. */
  $implicit?: OxDataRow;
  /**
   * Holds the same row as $implicit. Angular reads the key named after the directive when a
   * template uses the "as" form, such as 'task' as row.
   */
  oxBinding?: OxDataRow;
  /** The view, when it was there as the binding was set. */
  dataView?: OxDataView;
}

/** Renders its template with the current row of a data view, and follows that row. */
@Directive({ selector: 'ng-template[oxBinding]' })
export class OxBindingDirective extends OxBaseDirective<OxBindingDirectiveModel> {
  static ngTemplateContextGuard(
    _directive: OxBindingDirective,
    _context: unknown,
  ): _context is OxBindingContext {
    return true;
  }

  private readonly container = inject(ViewContainerRef);
  private readonly template = inject<TemplateRef<OxBindingContext>>(TemplateRef);
  private readonly context: OxBindingContext = {};
  private subscription?: Subscription;

  /** A view, or a view and a column; only the view counts. */
  @Input()
  get oxBinding(): string | undefined {
    return this.objectModel.oxBinding;
  }

  set oxBinding(oxBinding: string | undefined) {
    this.objectModel.oxBinding = oxBinding;
    const binding = oxBinding ? OxBindingService.parseBinding(oxBinding) : undefined;
    if (binding?.view) {
      // Comes before updateView, so that the first render already has the row if the view exists.
      this.follow(binding);
    }
    this.updateView();
  }

  override getDefaultModel(): OxBindingDirectiveModel {
    return { objectName: 'OxBindingDirective', configKey: 'ox-binding', oxBinding: '' };
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    this.subscription?.unsubscribe();
  }

  updateView(): void {
    this.container.clear();
    this.container.createEmbeddedView(this.template, this.context);
  }

  private follow(binding: OxParsedBinding): void {
    const view = dataLayer.model?.view(binding);
    if (view) {
      // A view without data gives an empty row, from which a template reads undefined for a
      // column. If there is no view yet, the row is left alone until an event brings one.
      this.showRow(view.hasData() ? view.dataRow() : {});
      this.context.dataView = view;
    }
    // The earlier subscription has to end first, or two bindings would write their rows into the
    // one context.
    this.subscription?.unsubscribe();
    this.subscription = OxBindingEventService.subscriber().subscribe((event) => {
      if (OxBindingService.isEventBindingEqual(event, binding, true) && isRowEvent(event)) {
        // Looked up again at each event, because the view may not have existed when the binding
        // was set.
        const current = dataLayer.model?.view(binding);
        this.showRow(current ? current.dataRow() : {});
      }
    });
  }

  private showRow(row: OxDataRow | undefined): void {
    this.context.$implicit = row;
    this.context.oxBinding = row;
  }
}

/** Whether another row may be the current one after the event. */
function isRowEvent({ event, currentRow }: OxBindingEvent): boolean {
  switch (event) {
    case OxBindingEventType.ViewAdded:
    case OxBindingEventType.ViewLoaded:
    case OxBindingEventType.RowChanged:
      return true;
    case OxBindingEventType.RowAdded:
    case OxBindingEventType.RowDeleted:
      // Without a currentRow in the event, the context keeps the row it has.
      return !!currentRow;
    default:
      return false;
  }
}
