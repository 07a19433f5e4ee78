import { provideHttpClient } from '@angular/common/http';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import type { OxGrid } from '../grid';
import type { OxGridCondition, OxGridFilter } from '../model/grid-state';
import type { OxGridFilterOperator } from './custom-filter-service';
import { OxGridDateFilter } from './date-filter';
import { OxGridNumericFilter } from './numeric-filter';
import { OxGridTextFilter } from './text-filter';

type Cell = OxGridNumericFilter | OxGridDateFilter | OxGridTextFilter;

describe('filter cells', () => {
  let fixture: ComponentFixture<Cell>;
  let filter: OxGridFilter | undefined;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  });

  afterEach(() => vi.useRealTimers());

  // Plays the part of the grid, and also of anything else that sets a filter from outside.
  const setFilter = (conditions: OxGridCondition[]) => {
    filter = { logic: 'and', filters: conditions };
    fixture.componentRef.setInput('filter', filter);
    fixture.detectChanges();
  };

  // Field and model are set before the filter, because `setFilter` draws the cell and its first
  // change hook already reads the field.
  function show(cell: Type<Cell>, conditions: OxGridCondition[] = []): void {
    const change = vi.fn((_field: string, changed: OxGridCondition[]) => setFilter(changed));
    const componentInstance = { filters: { change } } as unknown as OxGrid;
    fixture = TestBed.createComponent(cell);
    fixture.componentRef.setInput('field', 'size');
    fixture.componentRef.setInput('gridModel', { componentInstance });
    setFilter(conditions);
  }

  const inputs = () => [...fixture.nativeElement.querySelectorAll('input')] as HTMLInputElement[];
  // `place` picks the box: 0 is the value or the start of a range, 1 its end.
  const enter = (text: string, place = 0) => {
    const input = inputs()[place];
    input.focus();
    input.value = text;
    input.dispatchEvent(new Event('input'));
    fixture.detectChanges();
  };
  const choose = (operator: OxGridFilterOperator) => {
    fixture.componentInstance.changeOperator(operator);
    fixture.detectChanges();
  };
  // A nested group has no `field` and would show up as false here, so it can't pass for a
  // condition.
  const applied = () =>
    filter?.filters.map((part) => 'field' in part && [part.operator, part.value]);

  it('filters once the user pauses, also by 0', () => {
    show(OxGridNumericFilter);
    enter('1');
    vi.advanceTimersByTime(400);
    enter('0');
    // 800 ms have gone by since the 1, but just 400 since the 0, which started the wait again.
    vi.advanceTimersByTime(400);
    expect(applied()).toEqual([]);
    vi.advanceTimersByTime(100);
    expect(applied()).toEqual([['eq', 0]]);
    // A new operator applies at once, so no time has to pass before the next check.
    choose('gt');
    expect(applied()).toEqual([['gt', 0]]);
    expect(fixture.componentInstance.hasFilter).toBe(true);
    fixture.componentInstance.clearFilter();
    expect(applied()).toEqual([]);
    expect(fixture.componentInstance.operator).toBe('eq');
  });

  it('needs no value for some questions', () => {
    show(OxGridNumericFilter, [{ field: 'size', operator: 'lt', value: 5 }]);
    expect(inputs()[0].value).toBe('5');
    choose('isnull');
    expect(applied()).toEqual([['isnull', null]]);
    expect(inputs()[0].disabled).toBe(true);
    // Choosing `isnull` emptied the box, so going back to `eq` finds no value and yields no
    // condition.
    choose('eq');
    expect(applied()).toEqual([]);
    expect(inputs()[0].disabled).toBe(false);
    choose('isnull');
    // Without conditions the operator is normally kept, but one that takes no value falls back to
    // the default; otherwise the box would stay disabled.
    setFilter([]);
    expect(inputs()[0].disabled).toBe(false);
  });

  it('filters numbers by half a range, and days only by a whole one', () => {
    show(OxGridNumericFilter);
    choose('between');
    enter('3');
    vi.advanceTimersByTime(500);
    expect(applied()).toEqual([['gte', 3]]);

    show(OxGridDateFilter, [{ field: 'size', operator: 'lte', value: '2024-03-05' }]);
    // The day stays in the first box and so becomes the start of the range. The empty filter that
    // comes back equals what half a range of days yields, so the box isn't cleared.
    choose('between');
    expect(applied()).toEqual([]);
    enter('3/7/2024', 1);
    vi.advanceTimersByTime(500);
    expect(applied()).toEqual([
      ['gte', new Date(2024, 2, 5)],
      ['lte', new Date(2024, 2, 7)],
    ]);
  });

  it('shows a range that was set elsewhere, but nothing over what is being entered', () => {
    show(OxGridNumericFilter, [
      { field: 'size', operator: 'lte', value: 9 },
      { field: 'size', operator: 'gte', value: 2 },
    ]);
    // The ends are found by their operators, not by their order in the filter.
    expect(inputs().map(({ value }) => value)).toEqual(['2', '9']);
    enter('4');
    // The wait for the 4 is still running, so this filter is not shown. After the pause the same
    // call empties both boxes, which remain because the range stays chosen.
    setFilter([]);
    expect(inputs()[0].value).toBe('4');
    vi.advanceTimersByTime(500);
    setFilter([]);
    expect(inputs().map(({ value }) => value)).toEqual(['', '']);
  });

  it('shows half a range of texts as such, as there is no other way to choose it', () => {
    show(OxGridTextFilter, [{ field: 'size', operator: 'lte', value: 'm' }]);
    expect(inputs().map(({ value }) => value)).toEqual(['', 'm']);
  });
});
