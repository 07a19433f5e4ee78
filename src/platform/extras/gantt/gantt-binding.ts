/*
 * Connects a gantt's model with the data views that its two bindings name. Following takes the
 * rows of views that exist already and then listens for views being added, loaded or rolled back;
 * each time the rows are copied into the model anew. Commits, rollbacks and new links go the other
 * way, from the gantt to the views. Views are looked up at each use, so one that is created later
 * is still found.
 */
import { OxBindingEventType } from '@platform/data/binding/binding-event';
import type { OxParsedBinding } from '@platform/data/binding/binding-event';
import { OxBindingEventService } from '@platform/data/binding/binding-event-service';
import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import type { OxDataView } from '@platform/data/views/data-view';
import type { OxGanttOperations } from './gantt-operations';
import type { OxGanttLink, OxGanttTask } from './gantt-model';

const { ViewAdded, ViewLoaded, Rollback } = OxBindingEventType;

/** The data views of a gantt's tasks and links; the bindings are read once. */
export class OxGanttBinding {
  private taskBinding?: OxParsedBinding;
  private linkBinding?: OxParsedBinding;

  constructor(private readonly gantt: OxGanttOperations) {}

  get tasks(): OxParsedBinding | undefined {
    // Once parsed, a binding stays, and later changes to the model's text have no effect. While
    // there is no text, each access looks again.
    return (this.taskBinding ??= parse(this.gantt.model.oxBinding));
  }

  get links(): OxParsedBinding | undefined {
    return (this.linkBinding ??= parse(this.gantt.model.oxbindinglink));
  }

  /** Shows the rows of the data views, now and whenever they are loaded. */
  follow(): void {
    const { tasks, links } = this;
    // Without a binding for the tasks, the links aren't followed either.
    if (!tasks) {
      return;
    }
    const views = [tasks.view, ...(links ? [links.view] : [])];
    // Views that exist already may have been loaded before anyone listened, so their rows are
    // taken at once.
    views.filter((view) => dataLayer.model?.view(view)).forEach((view) => this.take(view));
    this.gantt.subs.sink = OxBindingEventService.subscribeToViewEvents(
      [ViewAdded, ViewLoaded, Rollback],
      views,
    ).subscribe(({ view }) => this.take(view));
  }

  private take(view: string): void {
    const { model } = this.gantt;
    if (OxBindingService.isViewEqual(view, this.tasks!.view)) {
      // The array is new each time but holds the view's own row objects, so a change to a task is
      // a change to its row.
      model.data = [...(viewOf(this.tasks)?.data ?? [])] as OxGanttTask[];
    } else {
      model.links = this.linkRows;
    }
  }

  commit(): void {
    // Tasks are committed before the links that refer to them.
    viewOf(this.tasks)?.commit();
    viewOf(this.links)?.commit();
  }

  /** Takes back the links only; the gantt stays empty until it is loaded again. */
  rollback(): void {
    // The gantt is emptied first, so that links set in answer to the rollback come after the
    // clearing.
    this.gantt.clearAll();
    viewOf(this.links)?.rollback();
  }

  /** Adds a link as a new row. */
  addLink(link: OxGanttLink): void {
    const view = viewOf(this.links);
    if (view) {
      // The view gets a copy, so later changes to the given object don't reach the row. The
      // model's links are then read back from the view, which makes it the source of what is
      // shown.
      view.addRow({ ...link });
      this.gantt.model.links = this.linkRows;
    }
  }

  private get linkRows(): OxGanttLink[] {
    return [...(viewOf(this.links)?.data ?? [])] as OxGanttLink[];
  }
}

function parse(binding: string | undefined): OxParsedBinding | undefined {
  // An empty text counts as no binding.
  return binding ? OxBindingService.parseBinding(binding, true) : undefined;
}

function viewOf(binding: OxParsedBinding | undefined): OxDataView | undefined {
  return binding && dataLayer.model?.view(binding.view);
}
