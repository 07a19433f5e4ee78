/*
 * Renders a grid once, then sets its visible width by hand and reads the drawn edges after each
 * update.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxGrid } from '../grid';

describe('OxGridColumns', () => {
  it('shares the width among columns without one, as far as each gets what it needs', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const fixture = TestBed.createComponent(OxGrid);
    const columns = [{ width: 100 }, { leastWidth: 300 }, {}, {}];
    fixture.componentRef.setInput('model', { columns });
    fixture.detectChanges();
    const grid = fixture.componentInstance;
    const widthsWithin = (width: number) => {
      grid.sight.width = width;
      grid.columns.update();
      return grid.columns.shown.map(({ left, right }) => right - left);
    };
    expect(widthsWithin(1300)).toEqual([100, 400, 400, 400]);
    // Of the 600 left beside the fixed 100, an even third would be 200. The column needing 300
    // takes that first, and the others halve the rest.
    expect(widthsWithin(700)).toEqual([100, 300, 150, 150]);
    expect(widthsWithin(500)).toEqual([100, 300, 100, 100]);
    // The sum 100 + 300 + 100 + 100, whatever the visible width.
    expect(grid.columns.leastWidth).toBe(600);
  });
});
