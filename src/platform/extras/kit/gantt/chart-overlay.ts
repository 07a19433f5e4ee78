import type { OxChartTask } from './chart-types';

/** Gives the elements to draw for the tasks in sight. */
export type OxOverlaySource = (tasks: readonly OxChartTask[]) => HTMLElement[];

/** Draws further elements over the bars of a chart, in the same coordinates. */
export class OxChartOverlay {
  readonly element = document.createElement('div');
  /** An element that the user holds: it stays as it is, whatever is drawn anew. */
  held?: HTMLElement;
  private readonly sources = new Set<OxOverlaySource>();

  constructor(private readonly tasksInSight: () => OxChartTask[]) {
    this.element.className = 'ox-gantt-overlay';
  }

  add(source: OxOverlaySource): void {
    this.sources.add(source);
    this.draw();
  }

  remove(source: OxOverlaySource | undefined): void {
    if (source && this.sources.delete(source)) {
      this.draw();
    }
  }

  draw(): void {
    if (!this.element.isConnected || (!this.sources.size && !this.element.firstChild)) {
      return;
    }
    const { held } = this;
    const tasks = this.tasksInSight();
    const elements = [...this.sources].flatMap((source) => source(tasks));
    for (const child of [...this.element.children]) {
      if (child !== held) {
        child.remove();
      }
    }
    this.element.prepend(...elements.filter((element) => !isSame(element, held)));
  }
}

function isSame(element: HTMLElement, held?: HTMLElement): boolean {
  const { part, taskId } = element.dataset;
  return !!held && held.dataset['part'] === part && held.dataset['taskId'] === taskId;
}
