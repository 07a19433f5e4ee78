/*
 * Runs the toast service with its real presenter and components, and reads what they draw from the
 * document. Fake timers stand in for the clock, so each test moves time on itself and draws the
 * page before it looks.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxToastType } from '@platform/core/enums/dialog-enums';
import { OxToastService } from './toast-service';

describe('OxToastService', () => {
  let service: OxToastService;

  beforeEach(async () => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    service = TestBed.inject(OxToastService);
    // Lets promise callbacks and timers that are already due run before a test shows its first
    // toast.
    await vi.advanceTimersByTimeAsync(0);
  });

  afterEach(() => vi.useRealTimers());

  function show(message: string, toastConfig = {}, toastType = OxToastType.Info) {
    const toast = service.show({ message, toastType, toastConfig });
    TestBed.tick();
    return toast;
  }

  function messages(): string[] {
    TestBed.tick();
    return Array.from(document.querySelectorAll('.toast-message'), ({ innerHTML }) => innerHTML);
  }

  it('shows text as it is and cleans markup', () => {
    // This kind is not in the enum, so the service falls back to Info.
    show('<b>a</b>', {}, 'question' as OxToastType);
    show('<b>b</b><img src="x" onerror="alert(1)">', { enableHtml: true, toastClass: 'wide' });
    expect(messages()).toEqual(['&lt;b&gt;a&lt;/b&gt;', '<b>b</b><img src="x">']);
    expect(document.querySelector('.toast-info.toast.wide')).not.toBeNull();
  });

  it('closes toasts by time, but none that the pointer is on', () => {
    const toast = show('held');
    show('short', { timeOut: 500 });
    show('stays', { disableTimeOut: true });
    vi.advanceTimersByTime(500);
    expect(messages()).toEqual(['held', 'stays']);
    toast.hold();
    vi.advanceTimersByTime(9000);
    expect(messages()).toEqual(['held', 'stays']);
    // The plain style sets 1000 ms here, so the toast goes at the end of the next step.
    toast.closeAfter(toast.options.extendedTimeOut);
    vi.advanceTimersByTime(1000);
    expect(messages()).toEqual(['stays']);
  });

  it('keeps the rules of one request for all that follow', () => {
    show('one', { maxOpened: 1, preventDuplicates: true });
    show('one');
    // With room for one and `autoDismiss` false from the plain style, this toast waits until "one"
    // closes after 3000 ms.
    show('two');
    expect(messages()).toEqual(['one']);
    vi.advanceTimersByTime(3000);
    expect(messages()).toEqual(['two']);
    // The general style turns `autoDismiss` on, so "two" is closed at once to make room.
    show('three', { generalTemplate: true });
    expect(messages()).toEqual(['three']);
  });
});
