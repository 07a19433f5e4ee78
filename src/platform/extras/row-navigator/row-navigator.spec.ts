/*
 * Tests the navigator against data views: each case adds a view to the data service, renders the
 * component and compares the view's current row with what the arrows and the input show. The
 * helpers share one fixture, so show has to run before press or shown.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxRowRuleFactory } from '@platform/data/rules/row-rule-factory';
import { OxRowNavigator } from './row-navigator';
import type { OxRowNavigatorModel } from './row-navigator';

/**
 * PageSeq counts from 1, so the rule on PageSeq 2 below concerns the row at index 1.
 */
const createRows = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ PageSeq: index + 1, name: `r${index + 1}` }));

describe('OxRowNavigator', () => {
  let fixture: ComponentFixture<OxRowNavigator>;
  let data: OxDataViewModelService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    data = TestBed.inject(OxDataViewModelService);
  });

  function show(model: OxRowNavigatorModel): OxRowNavigator {
    fixture = TestBed.createComponent(OxRowNavigator);
    // Set before the first change detection, so that the component has its model when it
    // initialises.
    fixture.componentRef.setInput('model', model);
    fixture.detectChanges();
    return fixture.componentInstance;
  }

  // Puts the input's text between the states of the two arrows: "-1+" is row 1 with the left arrow
  // disabled and the right one enabled.
  function shown(): string {
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    const arrows = Array.from(element.querySelectorAll('[class*=nav-arrow]'), ({ classList }) =>
      classList.contains('ox-disabled') ? '-' : '+',
    );
    return arrows.join(element.querySelector('input')!.value);
  }

  const press = (arrow: 'left' | 'right') =>
    fixture.nativeElement.querySelector(`.nav-arrow-${arrow}`).click();

  it('moves the view by number, within its rows and unless refused', () => {
    const navigator = show({ oxBinding: 'Rows' });
    // Without a view the number and the count are both 0, so both arrows are disabled and the
    // press does nothing.
    press('right');
    expect([navigator.value, shown()]).toEqual(['', '--']);
    const view = data.add('Rows', createRows(5));
    expect(shown()).toBe('-1+');
    press('right');
    expect([view.row, shown()]).toEqual([1, '+2+']);
    // Cut to the count of 5, which is index 4.
    navigator.value = 9;
    expect([view.row, navigator.value, shown()]).toEqual([4, 5, '+5-']);
    view.onRowChanging(() => false);
    press('left');
    navigator.value = 2;
    expect([view.row, navigator.value, shown()]).toEqual([4, 5, '+5-']);
  });

  it('leads on from a record that a rule locks, unless the screen locks it', () => {
    const view = data.add('Locked', createRows(3));
    view.rules.set(OxRowRuleFactory.rule('PageSeq = 2', [OxRowRuleFactory.disableRowAction()]));
    const model: OxRowNavigatorModel = { oxBinding: 'Locked' };
    const navigator = show(model);
    press('right');
    // The rule disables the navigator, but the arrows look only at the model's own flags, so the
    // next press still reaches row 3.
    expect([navigator.disabled, shown()]).toEqual([true, '+2+']);
    press('right');
    expect([view.row, shown()]).toEqual([2, '+3-']);
    model.disabled = true;
    expect(shown()).toBe('-3-');
  });

  it('lists the records by columns', () => {
    const view = data.add('Named', createRows(2));
    const navigator = show({ oxBinding: 'Named', columns: ['name'] });
    expect([navigator.value, shown()]).toEqual([view.data[0], '-r1+']);
    navigator.value = view.data[1];
    expect([view.row, shown()]).toEqual([1, '+r2-']);
    // The record that is left is both first and last, so neither arrow leads anywhere.
    view.deleteRow(0);
    expect(shown()).toBe('-r2-');
  });

  it('passes over pages without inputs, also when others lead there', () => {
    const view = data.add('PcPage', createRows(4));
    Object.assign(view.data[1], { SkipPageNoInputs: true, ReadOnly: true });
    show({ oxBinding: 'PcPage' });
    press('right');
    expect([view.row, shown()]).toEqual([2, '+3+']);
    // Coming from index 2, this counts as a step back, so the skipped page at index 1 leads on to
    // index 0.
    view.row = 1;
    expect([view.row, shown()]).toEqual([0, '-1+']);
  });
});
