/**
 * Where rows of different heights stand above each other. A row that was never measured counts as
 * high as the usual one.
 */
export class OxRowHeights {
  /** The height of a row that was not measured yet. */
  usualHeight = 36;
  private ids: readonly unknown[] = [];
  private readonly heights = new Map<unknown, number>();
  /** The upper edge of each row, and the lower edge of the last one. */
  private edges = [0];

  setRows(ids: readonly unknown[]): void {
    this.ids = ids;
    this.place();
  }

  /** Corrects the usual height by the first rows that are measured. */
  estimate(measured: ReadonlyMap<unknown, number>): void {
    if (!this.heights.size && measured.size) {
      const sum = [...measured.values()].reduce((total, height) => total + height, 0);
      this.usualHeight = sum / measured.size;
    }
  }

  /** Takes measured heights; true when a row was not as high as it counted. */
  measure(measured: ReadonlyMap<unknown, number>): boolean {
    let isChanged = false;
    for (const [id, height] of measured) {
      isChanged ||= this.heights.get(id) !== height;
      this.heights.set(id, height);
    }
    if (isChanged) {
      this.place();
    }
    return isChanged;
  }

  /** Forgets all heights, which another width may change. */
  forget(): void {
    this.heights.clear();
  }

  get total(): number {
    return this.edges[this.ids.length];
  }

  topOf(place: number): number {
    return this.edges[place];
  }

  /** The row at a distance from the top; the nearest one outside the rows. */
  placeAt(y: number): number {
    let low = 0;
    let high = Math.max(this.ids.length - 1, 0);
    while (low < high) {
      const middle = Math.ceil((low + high) / 2);
      if (this.edges[middle] <= y) {
        low = middle;
      } else {
        high = middle - 1;
      }
    }
    return low;
  }

  private place(): void {
    let edge = 0;
    this.edges = [0];
    for (const id of this.ids) {
      edge += this.heights.get(id) ?? this.usualHeight;
      this.edges.push(edge);
    }
  }
}
