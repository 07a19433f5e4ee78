/*
 * Renders a popover beside a context menu on the same anchor and checks, through a spy on the
 * popup service, which options the popover passes on and that its content reaches the popup.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxContextMenu } from '../menu/context-menu';
import { OxPopover } from './popover';

@Component({
  imports: [OxContextMenu, OxPopover],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <button #anchor>Filter</button>
    <ox-context-menu [target]="anchor" [vertical]="true" [appendTo]="anchor" />
    <ox-popover
      positionMode="absolute"
      [anchor]="anchor"
      [animate]="false"
      [copyAnchorStyles]="true"
      [collision]="{ vertical: 'fit' }"
      >Ten orders</ox-popover
    >
  `,
})
class HostComponent {}

it('a popover takes all that screens bind, and says what becomes of it without room', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient()] });
  // The spy has to be in place before the first check, because the popover opens in
  // `ngAfterViewInit`. It still calls the real `open`, so the recorded result is a real popup with
  // an element.
  const open = vi.spyOn(TestBed.inject(OxPopupService), 'open');
  const fixture = TestBed.createComponent(HostComponent);
  fixture.detectChanges();
  // The second argument of `open` holds the options.
  expect(open.mock.lastCall![1].collision).toEqual({ vertical: 'fit' });
  expect(open.mock.results[0].value.element.textContent).toContain('Ten orders');
});
