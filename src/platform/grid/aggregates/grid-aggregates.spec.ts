/*
 * Tests the sums through a drawn grid, reading the texts users see in its foot, group headers and
 * group feet. The model has three rows in two years, with January in both, so that groups sharing
 * a name must still be summed apart.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxGrid } from '../grid';
import type { OxGridModel } from '../model/grid-model';

describe('sums of a grid', () => {
  let fixture: ComponentFixture<OxGrid>;
  let model: OxGridModel;

  beforeEach(async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    fixture = TestBed.createComponent(OxGrid);
    model = {
      columns: [
        { field: 'year' },
        { field: 'month' },
        { field: 'size', title: 'Size', groupOptions: { gridAggregate: ['sum', 'count'] } },
      ],
      data: [
        { year: 2023, month: 'January', size: 1 },
        { year: 2023, month: 'May', size: 2 },
        { year: 2024, month: 'January', size: 40 },
      ],
    };
    fixture.componentRef.setInput('model', model);
    await draw();
  });

  async function draw(): Promise<void> {
    fixture.detectChanges();
    // Lets queued microtasks finish between the two passes, so that what the first pass set off is
    // drawn by the second.
    await Promise.resolve();
    fixture.detectChanges();
  }

  const textsOf = (selector: string) =>
    Array.from(fixture.nativeElement.querySelectorAll(selector), (element) =>
      (element as HTMLElement).textContent.replace(/\s+/g, ' ').trim(),
    );

  it('follow the filter, and what is written into the rows', async () => {
    const grid = fixture.componentInstance;
    expect(textsOf('tfoot button')).toEqual(['Sum 43 Count 3']);
    grid.filters.change('year', [{ field: 'year', operator: 'eq', value: 2023 }]);
    await draw();
    // Only the rows of 2023 pass the filter: 1 + 2 = 3.
    expect(textsOf('tfoot button')).toEqual(['Sum 3 Count 2']);
    grid.writer.write(model.data![0], 'size', 5);
    await draw();
    // The first row now has 5 instead of 1, so the sum is 5 + 2 = 7; a stored total would still
    // say 3.
    expect(textsOf('tfoot button')).toEqual(['Sum 7 Count 2']);
    model.columns![2].groupOptions!.gridAggregate = [];
    await draw();
    // The empty list keeps the button in the foot, which then says that nothing is chosen.
    expect(textsOf('tfoot button')).toEqual(['None']);
  });

  it('stand above and below the rows of each group, also where groups have one name', async () => {
    // Setting aggregate makes the group feet appear, but the kinds shown still come from
    // gridAggregate, which is why the count is there too.
    model.columns![2].groupOptions!.aggregate = ['sum'];
    model.group = [{ field: 'year' }, { field: 'month' }];
    await draw();
    // Headers come before their contents: 2023, its January and May, then 2024 and its January.
    expect(textsOf('.ox-grid-group-summary')).toEqual([
      'Size Sum = 3, Count = 2',
      'Size Sum = 1, Count = 1',
      'Size Sum = 2, Count = 1',
      'Size Sum = 40, Count = 1',
      'Size Sum = 40, Count = 1',
    ]);
    // Feet come after their contents, so the months 1 and 2 stand before their year's 3.
    expect(textsOf('tbody .ox-grid-aggregate')).toEqual([
      'Sum 1 Count 1',
      'Sum 2 Count 1',
      'Sum 3 Count 2',
      'Sum 40 Count 1',
      'Sum 40 Count 1',
    ]);
    // The first toggle belongs to 2023; closing it leaves the two feet of 2024.
    fixture.nativeElement.querySelector('.ox-grid-toggle').click();
    await draw();
    // A closed group has nothing below it.
    expect(textsOf('tbody .ox-grid-aggregate')).toEqual(['Sum 40 Count 1', 'Sum 40 Count 1']);
  });
});
