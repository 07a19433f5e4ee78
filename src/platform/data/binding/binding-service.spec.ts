/*
 * Pins down how binding texts are parsed, completed and compared, how view ids are judged, and
 * which listeners hear a published event. The parsing and comparing tests call static functions
 * directly. The event test needs the injected service, because the static subscriptions depend on
 * its instance.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxBindingSourceType } from '@platform/core/enums/data-enums';
import { OxBindingEventType } from './binding-event';
import { OxBindingEventService } from './binding-event-service';
import { OxBindingService } from './binding-service';

describe('OxBindingService', () => {
  it.each<[string, boolean, string, string | undefined, string]>([
    [' [Orders].[Amount] ', false, 'Orders', 'Amount', '[Orders].[Amount]'],
    ['Orders.Amount.more', false, 'Orders', 'Amount', '[Orders].[Amount]'],
    ['[My.View].[Col]', false, 'My.View', 'Col', '[My.View].[Col]'],
    ['Orders', false, 'Orders', undefined, '[Orders]'],
    ['[Orders].[Amount]', true, 'Orders', '', '[Orders]'],
    ['Orders.Amount', true, 'Orders.Amount', '', '[Orders.Amount]'],
    ['', false, '', '', ''],
  ])('reads "%s", view only %s', (text, viewOnly, view, column, oxBinding) => {
    // With toEqual an undefined column also matches a missing one, but not an empty text, which
    // the view-only rows expect.
    expect(OxBindingService.parseBinding(text, viewOnly)).toEqual({ view, column, oxBinding });
  });

  it('completes and compares bindings', () => {
    // Taken off the class and called bare, so these functions must work without "this".
    const { getColumnBinding, isBindingEqual, isEventBindingEqual } = OxBindingService;
    expect(getColumnBinding('Amount', 'Orders').oxBinding).toBe('[Orders].[Amount]');
    expect(getColumnBinding('', '')).toEqual({ view: '', column: '', oxBinding: '[]' });
    expect(isBindingEqual('orders.AMOUNT', '[Orders].[Amount]')).toBe(true);
    // Identical texts still don't count as equal here, since neither names a column.
    expect(isBindingEqual('Orders', 'Orders')).toBe(false);
    const event = { view: 'Orders', column: 'Amount' };
    expect(isEventBindingEqual(event, 'orders.other')).toBe(false);
    // With the third argument true the differing columns no longer matter and the view alone
    // decides.
    expect(isEventBindingEqual(event, 'orders.other', true)).toBe(true);
  });

  it.each([
    ['1abc', 'dataViewIdNumericError'],
    ['9a-b', 'dataViewIdFormatError'],
    ['my_view 2', undefined],
  ])('judges the id "%s"', (id, key) => {
    const text = OxBindingService.validateDataViewId(id);
    // The key only marks the rows that expect a message; its wording is not compared.
    expect(text === undefined).toBe(key === undefined);
  });
});

describe('OxBindingEventService', () => {
  it('passes events on by kind and view, and logs them without their data', () => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    // Injecting runs the constructor that registers the instance, so it has to come before the
    // static subscriptions below.
    const service = TestBed.inject(OxBindingEventService);
    const debug = vi.spyOn(console, 'debug').mockImplementation(() => undefined);
    service.logging = true;
    const [heard, unheard, written] = [vi.fn(), vi.fn(), vi.fn()];
    const { RowChanged, ValueChanged, ValueChanging } = OxBindingEventType;
    // The brackets and the lower case must not keep this filter from matching the view "Orders".
    OxBindingEventService.subscribeToViewEvents([ValueChanged], ['[orders]']).subscribe(heard);
    OxBindingEventService.subscribeToViewEvents([ValueChanged], []).subscribe(unheard);
    OxBindingEventService.subscriberBindingValue().subscribe(written);
    const event = { event: ValueChanged, view: 'Orders', column: 'pin', value: 'secret' };
    service.broadcast(event);
    // Same view but another kind, so the first listener must stay at one call.
    service.broadcast({ event: RowChanged, view: 'Orders' });
    expect(heard).toHaveBeenCalledExactlyOnceWith(event);
    expect(unheard).not.toHaveBeenCalled();
    expect(JSON.stringify(debug.mock.calls)).not.toContain('secret');
    // Forgets the earlier log calls, so that the last check concerns the next event alone.
    debug.mockClear();
    const sourceType = OxBindingSourceType.OxValue;
    service.broadcast({ event: ValueChanging, view: 'Orders', sourceType });
    expect(written).toHaveBeenCalledOnce();
    expect(debug).not.toHaveBeenCalled();
  });
});
