/*
 * Deletes entries of a small list by clicking the focused button, then looks at where the focus
 * went. The two tests differ in `unlikeEntries`, which decides between the matching control and
 * the first one.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OxFocusKeeper } from './focus-keeper';

@Component({
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxFocusKeeper],
  template: `
    <ul oxFocusKeeper [unlikeEntries]="areUnlike">
      @for (entry of entries; track entry) {
        <li tabindex="-1">
          <button>Open {{ entry }}</button>
          <button (click)="remove(entry)">Delete {{ entry }}</button>
        </li>
      }
    </ul>
  `,
})
class TestList {
  entries = ['a', 'b', 'c', 'd'];
  areUnlike = false;

  remove(entry: string): void {
    this.entries = this.entries.filter((other) => other !== entry);
  }
}

describe('OxFocusKeeper', () => {
  it('leads from an entry that goes to the same control of its neighbour', () => {
    const fixture = TestBed.createComponent(TestList);
    fixture.detectChanges();
    // Clicks whatever has the focus and returns the text of what has it after the redraw, so calls
    // can be chained.
    const press = () => {
      (document.activeElement as HTMLElement).click();
      fixture.detectChanges();
      return document.activeElement!.textContent;
    };
    const buttons = (fixture.nativeElement as Element).querySelectorAll('button');
    // Two buttons per entry, so index 3 is "Delete b".
    buttons[3].focus();
    expect(press()).toBe('Delete c');
    expect(press()).toBe('Delete d');
    // The place stays 1 while entries go; with only "a" left it is limited to 0, so the focus
    // moves back.
    expect(press()).toBe('Delete a');
    press();
    // No entry is left to take the focus.
    expect(document.activeElement).toBe(document.body);
  });

  it('leads to no other control where each entry has its own', () => {
    const fixture = TestBed.createComponent(TestList);
    fixture.componentInstance.areUnlike = true;
    fixture.detectChanges();
    const buttons = (fixture.nativeElement as Element).querySelectorAll('button');
    buttons[3].focus();
    buttons[3].click();
    fixture.detectChanges();
    expect(document.activeElement!.textContent).toBe('Open c');
  });
});
