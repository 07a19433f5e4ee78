/*
 * Checks what becomes of waiting panel requests when loading the panels fails.
 */
import { TestBed } from '@angular/core/testing';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxShellService } from './shell-service';

class Panel {}

describe('OxShellService', () => {
  it('says so when panels cannot be loaded, and does not open them later by surprise', async () => {
    const error = vi.spyOn(TestBed.inject(OxDialogService), 'error');
    const service = TestBed.inject(OxShellService);
    service.loadSlidingPanels = () => Promise.reject(new Error('offline'));
    service.showSlidePanel(Panel, {});
    service.pushSlidePanel(Panel, {});
    // Each request starts its own load, so two rejections arrive; the first empties the queue of
    // both requests and reports, the second finds nothing waiting and stays silent.
    await vi.waitFor(() => expect(error).toHaveBeenCalledTimes(1));
    const panels = { show: vi.fn(), push: vi.fn() };
    service.panelsReady(panels as never);
    expect([panels.show.mock.calls, panels.push.mock.calls]).toEqual([[], []]);
  });
});
