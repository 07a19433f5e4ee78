/*
 * Drives the search box on a fake clock and records what it reports: terms from the value event
 * and the word "cleared" from the clear event, in one list, so that their order can be compared.
 * Each test starts with a box that holds "old" and waits 200 ms; the voice test makes a second one
 * with its own settings.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxSearchBox } from './search-box';

describe('OxSearchBox', () => {
  let fixture: ComponentFixture<OxSearchBox>;
  let reported: unknown[];

  beforeEach(() => {
    // The clock is replaced before the box exists, so that its timers run on the fake one.
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    create();
  });

  function create(settings = {}): void {
    fixture = TestBed.createComponent(OxSearchBox);
    reported = [];
    fixture.componentRef.setInput('model', {
      searchValue: 'old',
      debounceTime: 200,
      oxOnValueChange: ({ event }: { event: unknown }) => reported.push(event),
      oxOnClear: () => reported.push('cleared'),
      ...settings,
    });
    fixture.detectChanges();
  }

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  function type(text: string): void {
    const input = element().querySelector('input')!;
    input.value = text;
    input.dispatchEvent(new Event('input'));
    fixture.detectChanges();
  }

  function element(): HTMLElement {
    return fixture.nativeElement as HTMLElement;
  }

  it('reports the last term once typing rests, but not the one it starts with', () => {
    expect(element().querySelector('input')!.value).toBe('old');
    vi.advanceTimersByTime(300);
    type('a');
    vi.advanceTimersByTime(199);
    // The second text starts the wait anew: 398 ms after "a" nothing has been reported, and "ab"
    // comes exactly 200 ms after it was typed.
    type('ab');
    vi.advanceTimersByTime(199);
    expect(reported).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(reported).toEqual(['ab']);
  });

  it('is emptied by its button, which says so at once', () => {
    element().querySelector<HTMLElement>('.ox-search-cancel')!.click();
    expect(reported).toEqual(['cleared']);
    // Emptying is also a change of the term, so "" follows after the usual wait.
    vi.advanceTimersByTime(200);
    expect(reported).toEqual(['cleared', '']);
  });

  it('takes a spoken term, and says when listening failed', () => {
    const recognizer: any = { start: vi.fn(), stop: vi.fn() };
    // An arrow function can't be called with new; a plain one can, and the object that it returns
    // takes the place of the new instance.
    vi.stubGlobal('SpeechRecognition', function () {
      return recognizer;
    });
    create({ voiceSearch: true, searchValue: '', placeholder: 'Find' });
    const speak = () => {
      element().querySelector<HTMLElement>('.ox-search-mic-icon')!.click();
      fixture.detectChanges();
    };
    const placeholder = () => element().querySelector('input')!.placeholder;

    speak();
    expect(placeholder()).toBe('Listening...');
    recognizer.onerror();
    fixture.detectChanges();
    expect(placeholder()).toBe('Error in voice recognition.');
    speak();
    recognizer.onresult({ results: [[{ transcript: 'invoices' }]] });
    vi.advanceTimersByTime(200);
    fixture.detectChanges();
    expect([reported, placeholder()]).toEqual([['invoices'], 'Find']);
  });
});
