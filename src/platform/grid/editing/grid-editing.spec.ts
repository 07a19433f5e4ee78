/*
 * Drives editing through a real grid with clicks, change events and keys, and checks the row
 * objects, the inputs, the focus and the messages told to the user. The fixture, the model, the
 * rows and the messages are shared by the helpers. A test therefore calls show() first, which
 * builds the grid and waits for its editing to load, and then uses press() and enter(), which
 * redraw after acting.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Subject, delay, of } from 'rxjs';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';
import { OxGrid } from '../grid';
import { OxGridEditMode } from '../model/grid-editing-options';
import type { OxGridModel } from '../model/grid-model';

describe('OxGridEditing', () => {
  let fixture: ComponentFixture<OxGrid>;
  let model: OxGridModel;
  let rows: OxDataRow[];

  // Messages that the grid sends to the toast port, in order.
  let told: string[];

  beforeEach(() => {
    told = [];
    const toasts = { show: ({ message }: { message: string }) => told.push(message) };
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), { provide: OX_TOAST_PORT, useValue: toasts }],
    });
    // Made anew for each test, because editing writes into these very objects.
    rows = [
      { name: 'one', size: 1, kind: 'a', kindText: 'Letter' },
      { name: 'two', size: 2, kind: 'b', kindText: 'Invoice' },
    ];
  });

  // The first pass applies what has changed. The timer lets promises and timeouts that are already
  // due run, such as the one in which take() shows an accepted value, and the second pass draws
  // their results.
  async function draw(): Promise<void> {
    fixture.detectChanges();
    await new Promise((resolve) => setTimeout(resolve));
    fixture.detectChanges();
  }

  async function show(settings: OxGridModel): Promise<OxGrid> {
    // The settings come last to replace the defaults; even an explicit undefined does, as in the
    // loader test, which has no data.
    model = {
      data: rows,
      editable: true,
      columns: [{ field: 'name' }, { field: 'size' }],
      ...settings,
    };
    fixture = TestBed.createComponent(OxGrid);
    fixture.componentRef.setInput('model', model);
    await draw();
    await fixture.componentInstance.editing.load();
    return fixture.componentInstance;
  }

  // Finds a cell by its drawn text, so not one whose value stands in an input. Without a match the
  // click throws, which a surrounding waitFor takes as a reason to try again.
  const press = async (text: string) => {
    const cells = [...fixture.nativeElement.querySelectorAll('td')] as HTMLElement[];
    cells.find((cell) => cell.textContent.trim() === text)!.click();
    await draw();
  };
  const input = (name: string): HTMLInputElement =>
    fixture.nativeElement.querySelector(`input[name="${name}"]`);
  // Sends a change without an input event before it, so the value is accepted in one step and
  // never counts as being typed.
  const enter = async (name: string, text: string) => {
    input(name).value = text;
    input(name).dispatchEvent(new Event('change'));
    await draw();
  };

  it('keeps what is entered until the row is left, or writes it with each change', async () => {
    const { editing } = await show({});
    await press('one');
    await enter('name', 'first');
    // The entry is still in the copy that the editors work on; the row gets it when the click on
    // the other row finishes the edit.
    expect(rows[0]['name']).toBe('one');
    await press('two');
    expect(rows[0]['name']).toBe('first');
    expect(input('name').value).toBe('two');
    editing.cancel();

    // Set on the model without a new input: take() reads the options afresh for each value.
    model.editOptions = { updateOnChange: true };
    await press('two');
    await enter('name', 'second');
    expect(rows[1]['name']).toBe('second');
  });

  it('stays on a row that the screen wants to be finished first', async () => {
    let isAllowed = false;
    // The function reads the variable at each call, so the test can lift the ban later without
    // drawing a new grid.
    const { editing } = await show({ onRowChanging: () => isAllowed });
    await press('one');
    await enter('size', '7');
    await press('two');
    expect(input('size').value).toBe('7');
    expect(editing.state.editedRowIndex).toBe(0);
    isAllowed = true;
    await press('two');
    expect(editing.state.editedRowIndex).toBe(1);
  });

  it('moves by keys from the editor that has the focus, and by those of a closed list', async () => {
    const { objectId, editing } = await show({
      columns: [{ field: 'name' }, { field: 'size' }, { field: 'kind' }],
    });
    await press('one');
    // Row editing began at another cell, so Tab has to count from the editor that now has the
    // focus: from size to kind.
    input('size').focus();
    input('size').dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
    expect(document.activeElement).toBe(input('kind'));
    const event = new KeyboardEvent('keydown', { key: 'ArrowDown' });
    const events = TestBed.inject(OxEventService);
    // Grids share this event service, so a grid must ignore a key that carries another grid's id.
    events.broadcast(OxEvents.OxGridMoveNextRow, { event, gridModelId: 'other' });
    expect(editing.state.editedRowIndex).toBe(0);
    events.broadcast(OxEvents.OxGridMoveNextRow, { event, gridModelId: objectId });
    await draw();
    expect(editing.state.editedRowIndex).toBe(1);
    // A move to another row keeps the column, here kind.
    expect(document.activeElement).toBe(input('kind'));
  });

  it('takes back what the screen refuses, for a value that it proposes', async () => {
    await show({
      editOptions: {
        onChangeValidate: ({ field }, newValue, _oldValue, state) => {
          if (field === 'size') {
            // The proposal stands in for the refused 99. Before the next check take() deletes it,
            // so name, which has no proposal, falls back to its old value 'one' and not to 7.
            state.proposeValue = 7;
          }
          return newValue !== 99 && newValue !== 'no';
        },
      },
    });
    await press('one');
    await enter('size', '99');
    await enter('name', 'no');
    expect([input('size').value, input('name').value]).toEqual(['7', 'one']);
  });

  it.each([false, true])(
    'leads back to a value that the view refuses, if written at once: %s',
    async (updateOnChange) => {
      const view = TestBed.inject(OxDataViewModelService).add('Edited', rows);
      view.table.onColumnChanging(({ value }) => value !== 'no');
      const { editing } = await show({ oxBinding: 'Edited', editOptions: { updateOnChange } });
      await press('one');
      await enter('size', '5');
      input('name').focus();
      input('name').value = 'no';
      // The event must bubble, since the editor listens on its host element to learn what is being
      // typed.
      input('name').dispatchEvent(new Event('input', { bubbles: true }));
      input('size').focus();
      // Starts undefined, so that a missing answer can't pass for a refusal.
      let isSaved: boolean | undefined;
      editing.finish().subscribe((answer) => (isSaved = answer));
      await draw();
      expect(isSaved).toBe(false);
      // Told once in both modes: whoever reports a refused value also clears it. The column has no
      // title, so its field name begins the message.
      expect(told).toEqual(['name: This value is not accepted']);
      // Each field is written by itself, so the 5 is kept although the name was refused.
      expect(view.data[0]).toMatchObject({ name: 'one', size: 5 });
      expect(input('name').value).toBe('one');
      expect(document.activeElement).toBe(input('name'));
    },
  );

  it('tells of a refusal that comes when the editors are gone', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('Late', rows);
    const answer = new Subject<boolean>();
    // The view leaves its answer open until the subject emits, by which time the editors are
    // closed.
    view.table.onColumnChanging(() => answer);
    const { editing } = await show({ oxBinding: 'Late', editOptions: { updateOnChange: true } });
    await press('one');
    await enter('name', 'no');
    editing.close();
    // The fault was described before the write was sent, so its text doesn't need the editor's
    // model any more.
    answer.next(false);
    await draw();
    expect([view.get('name'), ...told]).toEqual(['one', 'name: This value is not accepted']);
  });

  it('keeps the focus and what is entered when the view exchanges the edited record', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('Exchanged', rows);
    await show({
      oxBinding: 'Exchanged',
      columns: [{ field: 'name' }, { field: 'size' }, { field: 'kind' }],
    });
    await press('one');
    await enter('size', '7');
    const field = input('name');
    field.focus();
    field.value = 'half ty';
    field.dispatchEvent(new Event('input', { bubbles: true }));
    // Each column meets this differently: name is being typed and size was entered, so both stay,
    // while the untouched kind goes from 'a' to 'c'.
    view.replaceRow(0, { name: 'other', size: 4, kind: 'c' });
    await draw();
    expect(document.activeElement).toBe(field);
    expect(['name', 'size', 'kind'].map((name) => input(name).value)).toEqual([
      'half ty',
      '7',
      'c',
    ]);
    // A grid that goes saves as well.
    fixture.destroy();
    // Leaving also takes the half-typed name, for which no change event was ever sent.
    expect(view.data[0]).toMatchObject({ name: 'half ty', size: 7, kind: 'c' });
  });

  it('leads from an edited row that has gone to the nearest one', async () => {
    rows.push(...['three', 'four', 'five'].map((name, size) => ({ name, size })));
    const view = TestBed.inject(OxDataViewModelService).add('Shrinking', rows);
    await show({ oxBinding: 'Shrinking' });
    // An input has no text content, so a match means that a cell has the focus and not an editor.
    const focused = () => document.activeElement!.textContent.trim();
    await press('three');
    expect(document.activeElement).toBe(input('name'));
    view.deleteRow(2);
    await draw();
    // After the deletion 'four' stands at index 2, where 'three' was. Below 'five' there is
    // nothing, so that case leads upwards.
    expect(focused()).toBe('four');
    await press('five');
    view.filter.set("name <> 'five'");
    await draw();
    expect(focused()).toBe('four');
  });

  it('goes on to the next page by keys, and to a new row only behind the last one of all', async () => {
    const { editing } = await show({ pageable: true, pageSize: 1 });
    const pressKey = async (key: string) => {
      document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
      await draw();
    };
    await press('one');
    await pressKey('Enter');
    expect(input('name').value).toBe('two');
    // One row fills a page here, so Enter at its end must look at the next page before it begins a
    // row.
    expect(rows).toHaveLength(2);
    await pressKey('ArrowUp');
    expect(input('name').value).toBe('one');
    await pressKey('ArrowDown');
    await pressKey('Enter');
    expect([rows.length, editing.state.isNew]).toEqual([3, true]);
    await pressKey('Escape');
    // Escape takes the begun row away again and leads back to the last one left.
    expect(rows).toHaveLength(2);
    expect(document.activeElement!.textContent.trim()).toBe('two');
  });

  it('goes on by keys to pages that a loader has yet to deliver', async () => {
    const all = ['a', 'b', 'c', 'd'].map((name, size) => ({ name, size }));
    await show({
      data: undefined,
      pageable: true,
      pageSize: 2,
      // The slice holds the same record objects as the list, so what is saved can be read from the
      // list. The delay makes each page arrive after the key has been handled.
      loader: (_grid, { skip = 0, take = 0 }) =>
        of({ data: all.slice(skip, skip + take), total: all.length }).pipe(delay(1)),
    });
    const pressKey = async (key: string, shiftKey = false) => {
      const event = new KeyboardEvent('keydown', { key, shiftKey, bubbles: true });
      document.activeElement!.dispatchEvent(event);
      // Draws again until an editor has the focus, which takes until the page is there.
      await vi.waitFor(async () => {
        await draw();
        expect(document.activeElement).toBeInstanceOf(HTMLInputElement);
      });
    };
    await vi.waitFor(draw);
    await vi.waitFor(() => press('b'));
    await enter('name', 'B');
    await pressKey('Enter');
    expect(document.activeElement).toBe(input('name'));
    expect(input('name').value).toBe('c');
    expect(all[1].name).toBe('B');
    // There is no column before name, so going back leads to the last editable column of the row
    // above, on the page before.
    await pressKey('Tab', true);
    expect(document.activeElement).toBe(input('size'));
    expect(input('name').value).toBe('B');
    await pressKey('ArrowDown');
    expect(document.activeElement).toBe(input('size'));
    expect(input('name').value).toBe('c');
  });

  it('begins no row that the filter of its view would hide', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('Hiding', rows);
    view.filter.set("name = 'two'");
    const { writer } = await show({ oxBinding: 'Hiding' });
    // A new row has no name and so fails the filter. It is refused with one message, and the table
    // keeps its two rows, including the one that the filter hides.
    expect(writer.add()).toBeUndefined();
    expect(view.table.data).toHaveLength(2);
    expect(told).toHaveLength(1);
  });

  it('saves the text of a choice with its code, and gives the drop-down back', async () => {
    const dropDown = {
      data: [
        { code: 'a', text: 'Letter' },
        { code: 'b', text: 'Invoice' },
      ],
      valueField: 'code',
      textField: 'text',
    };
    const column = { field: 'kind', dropDown, dropDownOptions: { gridDisplayField: 'kindText' } };
    const { editing } = await show({
      columns: [{ field: 'name', editable: false }, column],
      editOptions: { editMode: OxGridEditMode.cell },
    });
    await press('one');
    // The name column isn't editable, so a click on it opens nothing.
    expect(editing.state.inEdit).toBe(false);
    await press('Letter');
    // Handing over the code also looks up its text, so that kind and kindText are both written.
    editing.values.take(column, 'b');
    editing.finish().subscribe();
    expect(rows[0]).toMatchObject({ kind: 'b', kindText: 'Invoice' });
    // The column's own drop-down object served as the editor's model; without being restored it
    // would keep the label text set for the editor.
    expect(dropDown).toMatchObject({ disabled: undefined, labelText: undefined });
  });

  it('shows a row that is begun below others that a filter left', async () => {
    const { filters, rows: shown, writer } = await show({});
    filters.change('name', [{ field: 'name', operator: 'eq', value: 'two' }]);
    await draw();
    const row = writer.add();
    await draw();
    // The new row has no name that matches 'two', yet it is shown until the filter changes again.
    expect(shown.list).toEqual([rows[1], row]);
    filters.clear();
    filters.change('name', [{ field: 'name', operator: 'eq', value: 'one' }]);
    await draw();
    expect(shown.list).toEqual([rows[0]]);
  });

  it('takes new values from the view, also with another record in place of the edited one', async () => {
    const view = TestBed.inject(OxDataViewModelService).add('Followed', rows);
    await show({ oxBinding: 'Followed' });
    await press('one');
    view.set('size', 3, 0);
    await draw();
    expect(input('size').value).toBe('3');
    view.replaceRow(0, { name: 'other', size: 4 });
    await draw();
    // The 3 came from the view and is no entry of the user, so the new record may replace it with
    // 4.
    expect([input('name').value, input('size').value]).toEqual(['other', '4']);
  });
});
