/*
 * Works the split button as a user would, with clicks, keys and focus on the rendered page, and
 * checks what its handlers and its menu make of that. The menu is drawn in an overlay outside the
 * component's element, so the helpers look for entries in the whole document. `openMenu` does the
 * first rendering, which is why a test hands it the complete model.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxSplitButton } from './split-button';
import type { OxSplitButtonModel } from './split-button';

describe('OxSplitButton', () => {
  let fixture: ComponentFixture<OxSplitButton>;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    fixture = TestBed.createComponent(OxSplitButton);
  });

  afterEach(() => {
    // The overlay hangs on the document and not on the fixture; entries left in it would be
    // counted by the next test.
    document.querySelectorAll('.cdk-overlay-container').forEach((element) => element.remove());
  });

  // Each call searches the page anew, so the length tells what is listed at that very moment.
  function entries(): HTMLElement[] {
    return Array.from(document.querySelectorAll('[role=menuitem]'));
  }

  function openMenu(model: OxSplitButtonModel): void {
    fixture.componentInstance.model = model;
    fixture.detectChanges();
    // The second button is the part with `aria-haspopup`; the tick afterwards renders the popup,
    // which the fixture's own change detection doesn't cover.
    fixture.nativeElement.querySelector('[aria-haspopup]').click();
    TestBed.tick();
  }

  it('closes its menu, tells of the choice and then runs the item', () => {
    const steps: string[] = [];
    // Makes a handler that notes its name and the entries on the page when it runs. Three times "0
    // listed" proves that the menu was gone before the first handler.
    const note = (step: string) => () => steps.push(`${step}, ${entries().length} listed`);
    openMenu({
      data: [{ text: 'Submit only' }, { text: 'Submit and next', click: note('click') }],
      oxOnClose: note('closed'),
      oxOnItemClick: note('told'),
    });
    entries()[1]!.click();
    expect(steps).toEqual(['closed, 0 listed', 'told, 0 listed', 'click, 0 listed']);
  });

  it('takes the text of any item as its caption, but runs no read-only one', () => {
    const oxOnItemClick = vi.fn();
    const click = vi.fn();
    const data = ['A', { text: 'B', readonly: true, click }];
    openMenu({ data, labelText: 'C', itemToCaption: true, oxOnItemClick });
    // A read-only item returns right after the caption is set and before the menu is closed, hence
    // the two entries still listed below.
    entries()[1]!.click();
    expect(fixture.componentInstance.labelText).toBe('B');
    expect(entries()).toHaveLength(2);
    expect(click).not.toHaveBeenCalled();
    expect(oxOnItemClick).not.toHaveBeenCalled();
    entries()[0]!.click();
    expect(fixture.componentInstance.labelText).toBe('A');
    expect(oxOnItemClick).toHaveBeenCalledOnce();
  });

  it('keeps the focus when its press turns it off, but does nothing more', () => {
    const model: OxSplitButtonModel = {
      data: ['A'],
      oxOnClick: vi.fn(() => (model.disabled = true)),
    };
    fixture.componentInstance.model = model;
    fixture.detectChanges();
    const [main, toggle] = fixture.nativeElement.querySelectorAll('button');
    // The control learns of its focus from this event; without it the button would be disabled
    // outright after the press.
    main.focus();
    main.click();
    fixture.detectChanges();
    // Both parts are pressed while the control is off: neither may run the handler again or open
    // the menu.
    main.click();
    toggle.click();
    TestBed.tick();
    // A natively disabled button would lose the focus, so for now it is marked by `aria-disabled`
    // alone.
    expect([main.disabled, main.ariaDisabled, entries().length]).toEqual([false, 'true', 0]);
    expect(model.oxOnClick).toHaveBeenCalledOnce();
    main.blur();
    fixture.detectChanges();
    expect(main.disabled).toBe(true);
  });

  it('takes a held Enter key for one press', () => {
    fixture.detectChanges();
    for (const button of fixture.nativeElement.querySelectorAll('button')) {
      const press = (repeat: boolean) =>
        button.dispatchEvent(
          new KeyboardEvent('keydown', { key: 'Enter', repeat, cancelable: true }),
        );
      // `dispatchEvent` returns false when the event was cancelled: the first press goes through,
      // the repeated one is stopped.
      expect([press(false), press(true)]).toEqual([true, false]);
    }
  });

  it('offers bound items by the state of their views, also while it is open', () => {
    // The view has no record yet, so an item bound to it starts out disabled, unless it is a key
    // field; a hidden one isn't listed at all.
    const view = TestBed.inject(OxDataViewModelService).add('task', []);
    openMenu({
      textField: 'name',
      data: [
        { name: 'Finish', oxBinding: 'task.done' },
        { name: 'Create', oxBinding: 'task.done', isKeyField: true },
        { name: 'Delete', oxBinding: 'task.done', hidden: true },
      ],
    });
    const states = () => entries().map((entry) => [entry.textContent.trim(), entry.ariaDisabled]);
    expect(states()).toEqual([
      ['Finish', 'true'],
      ['Create', null],
    ]);
    // The menu isn't opened again: its entries read the state of their items through getters, so
    // the new record shows in the open menu.
    view.addRow({ done: false });
    TestBed.tick();
    expect(states()[0]).toEqual(['Finish', null]);
  });
});
