import { provideHttpClient } from '@angular/common/http';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type { OxDataRow } from '@platform/data/tables/data-row';

/**
 * Shows a page of controls that are bound to the rows of a view. From here on the clock is a fake one,
 * which `vi.useRealTimers()` ends.
 */
export async function showControls<Page>(page: Type<Page>, viewId: string, rows: OxDataRow[]) {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  const view = TestBed.inject(OxDataViewModelService).add(viewId, rows);
  const fixture = TestBed.createComponent(page);
  await settle(fixture);
  return { fixture, host: fixture.componentInstance, view };
}

/** Draws the page until all has arrived that controls and columns tell each other with a delay. */
export async function settle(fixture: ComponentFixture<unknown>): Promise<void> {
  fixture.detectChanges();
  await vi.advanceTimersByTimeAsync(300);
  fixture.detectChanges();
}
