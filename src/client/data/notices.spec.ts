import { TestBed } from '@angular/core/testing';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxToastRequest } from '@platform/core/ports/toast-port';
import { Notices } from './notices';

it('shows texts as they were written, and ends hints with a full stop', () => {
  const shown: unknown[] = [];
  const show = ({ message, toastConfig, toastType }: OxToastRequest) =>
    shown.push([toastType, message, (toastConfig as { timeOut: number }).timeOut]);
  TestBed.configureTestingModule({ providers: [{ provide: OX_TOAST_PORT, useValue: { show } }] });
  const notices = TestBed.inject(Notices);

  notices.fail('No <b>\r\n& no "c"');
  notices.warn('Choose one');
  notices.refuse('Choose another.', 2000);

  expect(shown).toEqual([
    ['error', '<p>No &lt;b&gt;<br>&amp; no &quot;c&quot;</p>', 3500],
    ['warning', '<p>Choose one.</p>', 2500],
    ['error', '<p>Choose another.</p>', 2000],
  ]);
});
