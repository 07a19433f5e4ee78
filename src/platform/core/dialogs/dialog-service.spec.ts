/*
 * Checks how dialogs are titled, stacked, sized and closed, by opening them through
 * `OxDialogService` and then acting on the returned `OxDialogRef` as a user would. Pressing a
 * button or dismissing a dialog settles its promise and takes it off the stack, unless a check or
 * `preventClose` holds it open. The service gets a host before each test, here one that draws
 * nothing.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxCancelObject } from '../activities/cancel-object';
import { OxDialogButtons, OxDialogSize, OxDialogStatus } from '../enums/dialog-enums';
import type { OxDialogOptions } from './dialog-model';
import type { OxDialogRef } from './dialog-ref';
import { OxDialogService } from './dialog-service';

describe('OxDialogService', () => {
  let dialogs: OxDialogService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    dialogs = TestBed.inject(OxDialogService);
    dialogs.initialize({ onDialogsChanged: () => undefined });
  });

  // Looks the button up among those the dialog was given, so the id has to be one of its actions.
  function press(dialog: OxDialogRef | undefined, id: string): void {
    dialog!.press(dialog!.look.actions.find((action) => action.id === id)!);
  }

  it('titles dialogs by what opened them, then by their status', () => {
    const titles = [
      dialogs.info('x'),
      dialogs.alert('x'),
      dialogs.alert({ message: 'x' }),
      dialogs.warning({ message: 'x' }),
      dialogs.confirm({ message: 'x' }),
      dialogs.info({ title: 'Mine' }),
      dialogs.progress({ title: 'Hidden' }),
      dialogs.show({ status: OxDialogStatus.None }),
    ].map((dialog) => dialog?.look.title);
    // A given title wins, but a progress dialog has none even then; `alert` yields "Alert" for a
    // bare text and "Info" for options without a status.
    expect(titles).toEqual(['Info', 'Alert', 'Info', 'Warning', 'Confirm', 'Mine', '', 'Alert']);
  });

  it('tells the buttons apart by their ids, and any other way of closing', async () => {
    const answers = ['default', 'cancel'].map((id) => {
      const dialog = dialogs.confirm({ message: 'Sure?' })!;
      press(dialog, id);
      return dialog.promise;
    });
    // Dismissing presses no button, so the result carries the id "$close" and `closeAction` true.
    const closed = dialogs.confirm({})!;
    closed.dismiss();
    const results = await Promise.all([...answers, closed.promise]);
    expect(results.map(({ action }) => action.id)).toEqual(['default', 'cancel', '$close']);
    expect(results.map(({ closeAction }) => closeAction)).toEqual([false, false, true]);
    expect(dialogs.dialogStack).toEqual([]);
  });

  it('replaces the top dialog unless that is stackable or a question', () => {
    const first = dialogs.info('first')!;
    const custom = dialogs.custom({})!;
    const question = dialogs.confirm({})!;
    const wait = dialogs.wait({})!;
    const last = dialogs.error('last')!;
    // Opening `custom` closes `first`, and opening `last` closes `wait`; the stackable dialog and
    // the question stay beneath, which puts `last` at position 2.
    expect([first, custom, question, wait].map(({ isClosed }) => isClosed)).toEqual([
      true,
      false,
      false,
      true,
    ]);
    expect(dialogs.dialogStack).toEqual([custom, question, last]);
    expect(last.look.position).toBe(2);
    const order: string[] = [];
    // Callbacks of promises run in the order in which these resolve, so `order` records how
    // `closeAll` goes from the top down.
    for (const [name, dialog] of Object.entries({ custom, question, last })) {
      void dialog.promise.then(() => order.push(name));
    }
    OxDialogService.closeAll();
    // The bottom dialog resolves last, and its recording callback was attached earlier, so waiting
    // for it alone is enough.
    return Promise.all([custom.promise]).then(() =>
      expect(order).toEqual(['last', 'question', 'custom']),
    );
  });

  it.each<[string, (answer: Subject<unknown>) => void]>([
    ['refuses', (answer) => answer.next(false)],
    ['cancels', (answer) => answer.next(OxCancelObject.CancelObject)],
    ['ends without an answer', (answer) => answer.complete()],
  ])('stays open for another button when the check of one %s', (_end, end) => {
    const answer = new Subject();
    const dialog = dialogs.confirm({
      buttons: OxDialogButtons.SaveCancel,
      // Only the agreeing button waits for the subject; any other passes at once.
      fnValidateAction: ({ id }) => (id === 'default' ? answer : true),
    })!;
    press(dialog, 'default');
    // Ignored although its own check would pass, because the answer for the first button is still
    // awaited.
    press(dialog, 'cancel');
    expect(dialog.isClosed).toBe(false);
    end(answer);
    expect(dialog.isClosed).toBe(false);
    // Works now because the end of the first check reset `isValidating`, whichever way it ended.
    press(dialog, 'cancel');
    expect(dialog.isClosed).toBe(true);
  });

  it('refuses to be dismissed while closing is prevented', () => {
    // The callback runs before `preventClose` is read, so what it sets counts for the same
    // attempt: the first call gives 1 < 2 and keeps the dialog, the second gives 2 < 2 and lets it
    // close.
    const fnOnBeforeClose = vi.fn((options: OxDialogOptions) => {
      options.preventClose = fnOnBeforeClose.mock.calls.length < 2;
    });
    const dialog = dialogs.custom({ preventClose: true, fnOnBeforeClose })!;
    dialog.dismiss();
    expect(dialog.isClosed).toBe(false);
    dialog.dismiss();
    expect(dialog.isClosed).toBe(true);
  });

  it('takes the width from the size, unless one is given', () => {
    const widthOf = (options: OxDialogOptions) => dialogs.show(options)?.look.width;
    expect(widthOf({ size: OxDialogSize.Medium })).toBe(600);
    expect(widthOf({ size: OxDialogSize.FullScreen })).toBe(5000);
    // An explicit width wins over the size, so 320 replaces the 5000 of a full screen.
    expect(widthOf({ size: OxDialogSize.FullScreen, width: 320 })).toBe(320);
  });
});
