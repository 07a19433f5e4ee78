/*
 * Checks that the field is marked as invalid for a date on a disabled weekday, and not for the day
 * after.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxDateTimePicker } from './date-time-picker';

describe('OxDateTimePicker', () => {
  it('marks a day that cannot be chosen', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const fixture = TestBed.createComponent(OxDateTimePicker);
    const picker = fixture.componentInstance;
    const sunday = 0;
    picker.disabledDates = [sunday];
    const isMarked = (date: Date) => {
      picker.writeValue(date);
      fixture.detectChanges();
      return fixture.nativeElement.querySelector('input').ariaInvalid === 'true';
    };
    // 8 March 2026 is a Sunday, so `getDay()` gives the 0 in the list; the 9th gives 1.
    expect(isMarked(new Date(2026, 2, 8, 12))).toBe(true);
    expect(isMarked(new Date(2026, 2, 9, 12))).toBe(false);
  });
});
