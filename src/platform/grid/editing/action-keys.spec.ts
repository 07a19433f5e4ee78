/*
 * Checks which bound action runs when keys are pressed in a focused cell, and that keys the grid
 * uses itself run none. Real keyboard events are sent through the rendered grid.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { OxActionItem } from '@platform/shell/actions/action-items';
import { OxGrid } from '../grid';
import { OxFocusService } from './focus-service';

describe('OxGridActionKeys', () => {
  it('runs the action of a key that a focused cell has no use for', async () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const run: string[] = [];
    const action = (id: string, settings: Partial<OxActionItem> = {}): OxActionItem => ({
      id,
      keyBindings: ['delete', 'ArrowDown'],
      onAction: () => run.push(id),
      ...settings,
    });
    // All three actions share the same keys. The disabled one drops out although it is in the
    // toolbar, and `shown` beats `listed`, which comes earlier but is not in the toolbar.
    const shown = { showInToolBar: true };
    const fixture = TestBed.createComponent(OxGrid);
    fixture.componentRef.setInput('model', {
      data: [{ id: 1, name: 'one' }, { id: 2 }],
      actions: [
        { data: [action('listed'), action('disabled', { ...shown, disabled: true })] },
        { data: [action('shown', shown)] },
      ],
    });
    fixture.detectChanges();
    const element: HTMLElement = fixture.nativeElement;
    TestBed.inject(OxFocusService).focusCell(element.querySelector('table')!, 0, 1);
    expect(document.activeElement!.textContent.trim()).toBe('one');
    // The events must be cancelable, or a handled ArrowDown could not be told from a free one.
    // Delete matches the binding "delete" regardless of case.
    for (const key of ['ArrowDown', 'Delete', 'x']) {
      document.activeElement!.dispatchEvent(
        new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }),
      );
    }
    expect(run).toEqual(['shown']);
    // Data rows count from 2, so 3 is the second row, where ArrowDown moved the focus.
    expect(document.activeElement!.closest('tr')!.ariaRowIndex).toBe('3');
  });
});
