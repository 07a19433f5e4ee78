/*
 * Tests the dialog host with real frames and contents, opening dialogs through the static methods
 * of the dialog service. The tests draw the page, then press buttons, move the fake clock or send
 * keys, and check both the DOM and the state of the dialog. Focus is read from the document, as
 * the host moves it only after rendering.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxDialogButtons } from '@platform/core/enums/dialog-enums';
import { pressKey } from '../../testing/keys-and-inputs';
import { OxButton } from './button/button';
import { OxDialogHostComponent } from './dialog-host';

/**
 * Holds a button beside a host of its own, so that one change detection both disables the button
 * and draws the dialog.
 */
@Component({
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, OxDialogHostComponent],
  template: '<ox-button [disabled]="isBusy" /><ox-dialog-host />',
})
class TestPage {
  isBusy = false;
}

describe('OxDialogHostComponent', () => {
  let fixture: ComponentFixture<OxDialogHostComponent>;
  let page: HTMLElement;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    fixture = TestBed.createComponent(OxDialogHostComponent);
    page = fixture.nativeElement;
    document.body.append(page);
  });

  afterEach(() => {
    // Later tests would otherwise wait for timers that nobody moves on.
    vi.useRealTimers();
  });

  function text(selector: string): string | undefined {
    // Draws first, so that the latest change is in the DOM. An undefined result means that nothing
    // matches, which the tests use to show that a part is absent.
    fixture.detectChanges();
    return page.querySelector(selector)?.textContent?.trim();
  }

  it('shows texts as texts and answers with the pressed button', async () => {
    const dialog = OxDialogService.confirm({ message: '<b>Sure?</b>', details: 'More' })!;
    // The tags appear as characters, so the message was not parsed as markup.
    expect(text('.ox-dg-message')).toBe('<b>Sure?</b>');
    expect(text('.ox-dg-details')).toBeUndefined();
    page.querySelector<HTMLElement>('.ox-dg-details-link')!.click();
    expect(text('.ox-dg-details')).toBe('More');
    page.querySelector<HTMLElement>('.ox-dg-primary')!.click();
    expect(text('.ox-dialog')).toBeUndefined();
    await expect(dialog.promise).resolves.toMatchObject({ action: { id: 'default' } });
  });

  it('takes the focus from a button that has just been disabled', () => {
    const testPage = TestBed.createComponent(TestPage);
    testPage.detectChanges();
    const button = (testPage.nativeElement as Element).querySelector('button')!;
    button.focus();
    // Nothing is drawn between this line and the next detectChanges, so the button still has the
    // focus when the dialog is opened.
    testPage.componentInstance.isBusy = true;
    OxDialogService.alert({ message: 'Wait' });
    testPage.detectChanges();
    // Gives callbacks that wait for a render, such as the host's focus move, their turn.
    TestBed.tick();
    testPage.detectChanges();
    expect(document.activeElement!.closest('.ox-dialog')).not.toBeNull();
    // Confirms the premise: the button really was disabled while the dialog took the focus.
    expect(button.disabled).toBe(true);
  });

  it('counts down and closes itself', () => {
    const dialog = OxDialogService.timer({
      message: 'Closes in {timer} s',
      autoClose: 3,
      buttons: OxDialogButtons.OkCancel,
    })!;
    expect(text('.ox-dg-message')).toBe('Closes in 3 s');
    // Two ticks take the count from 3 to 1; the third, below, brings it under 1 and closes the
    // dialog.
    vi.advanceTimersByTime(2000);
    expect(text('.ox-dg-timer-text')).toBe('1');
    vi.advanceTimersByTime(1000);
    expect(dialog.isClosed).toBe(true);
  });

  it('follows the progress and closes when it is complete', () => {
    const progress = new Subject<number>();
    const dialog = OxDialogService.progress({ fnProgress: () => progress })!;
    fixture.detectChanges();
    progress.next(40);
    fixture.detectChanges();
    const bar = page.querySelector<HTMLElement>('[role=progressbar]')!;
    expect(bar.style.width).toBe('40%');
    progress.next(100);
    expect(dialog.isClosed).toBe(true);
  });

  it('moves the focus to the top dialog and back, and gives Escape to that one alone', () => {
    const opener = document.createElement('button');
    document.body.append(opener);
    opener.focus();
    const below = OxDialogService.custom({ title: 'Below' })!;
    const above = OxDialogService.confirm({ title: 'Above' })!;
    fixture.detectChanges();
    // This dialog has no field in its body, so its main button gets the focus.
    expect(document.activeElement?.textContent?.trim()).toBe('Yes');
    const pressEscape = () => {
      pressKey('Escape');
      fixture.detectChanges();
    };
    pressEscape();
    expect([above.isClosed, below.isClosed]).toEqual([true, false]);
    expect(page.querySelector('.ox-dialog')!.contains(document.activeElement)).toBe(true);
    pressEscape();
    // The host noted the opener at the first dialog, and the second one did not overwrite it.
    expect(document.activeElement).toBe(opener);
    // Added to the body by hand, so the test bed doesn't remove it.
    opener.remove();
  });
});
