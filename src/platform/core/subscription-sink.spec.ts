/*
 * Checks that a sink releases what it drops, whether through a reused key, by kind or all
 * together.
 */
import { Subscription } from 'rxjs';
import { OxSubscriptionSink } from './subscription-sink';

describe('OxSubscriptionSink', () => {
  it('replaces an item under a taken key and releases listeners apart from the rest', () => {
    const sink = new OxSubscriptionSink();
    const first = sink.add(new Subscription(), 'a');
    const second = sink.add(new Subscription(), 'a');
    expect([first.closed, second.closed, sink.count]).toEqual([true, false, 1]);

    const release = vi.fn();
    sink.listen = release;
    sink.addListener(release, 'b');
    sink.unsubscribeListeners();
    // The one function is kept under two keys, an automatic one and "b", so it runs twice.
    expect(release).toHaveBeenCalledTimes(2);
    expect(sink.get('a')).toBe(second);

    sink.unsubscribe();
    expect([second.closed, sink.count]).toEqual([true, 0]);
  });
});
