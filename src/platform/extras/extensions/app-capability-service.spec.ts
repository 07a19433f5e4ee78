/*
 * Checks what happens to requests made through the capability registry: addresses are filled,
 * widgets looked up, channel parameters added and widgets told of changed data. The service is
 * only injected; the tests talk to the registry and read the model that is changed in place.
 * Notices about data wait for timers, so fake timers are installed before the services exist, and
 * the timers are run between a change and its check.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxAppCapabilityService } from './app-capability-service';
import { OxAppCommunicateRequestType, OxCapabilityId, OxExtensionMethod } from './capability';
import type { OxBroadcastSubscribeModel, OxCapabilityArguments } from './capability';
import { OxCapabilityRegistryActivity } from './capability-registry-activity';
import { fillAddress } from './url-resolve-capability-service';
import { OxWidgetRegistryActivity } from './widget-registry-activity';

const { CreateChannel, UseBroadcastChannel } = OxAppCommunicateRequestType;

describe('OxAppCapabilityService', () => {
  let registry: OxCapabilityRegistryActivity;
  let dataModel: OxDataViewModelService;

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    dataModel = TestBed.inject(OxDataViewModelService);
    // Creating the service is enough to have requests answered, so the instance is not kept.
    TestBed.inject(OxAppCapabilityService);
    registry = TestBed.inject(OxCapabilityRegistryActivity);
  });

  afterEach(() => vi.useRealTimers());

  /** Performs the capability and returns its model as the service has left it. */
  function perform<T>(id: OxCapabilityId, model: T): T {
    // No subscription is needed: the model has been changed by the time the call returns.
    registry.performCapability({ capability: { id, model } });
    return model;
  }

  // The second row shows three rules: ":site" does not match the start of ":siteId", an inserted
  // ":siteId" is not filled again, and only the first ":site" is replaced.
  it.each([
    ['apps/:company/view?site=:site', { company: 'A1', site: 'S2' }, 'apps/A1/view?site=S2'],
    [':site/:siteId/:site', { site: ':siteId', siteId: 2 }, ':siteId/2/:site'],
    [undefined, { site: 1 }, undefined],
  ])('fills the address %s', (address, fields, expected) => {
    expect(fillAddress(address, fields)).toBe(expected);
  });

  it('resolves a widget that the registry knows once', () => {
    // The handler reads this variable at each request, so the list can be changed between two
    // calls.
    let widgets = [{ url: 'a/:id', setupUrl: 'b' }];
    TestBed.inject(OxWidgetRegistryActivity).createAndRegisterHandler(
      OxExtensionMethod.getWidget,
      OxActivityPhase.onActivity,
      (args) => ({ ...args, widgets }),
    );
    const resolve = () =>
      perform(OxCapabilityId.IResolveUrl, {
        embeddedAppWidget: { id: 'x', url: 'old', model: { id: 7 } },
      }).embeddedAppWidget;
    expect(resolve()).toMatchObject({ url: 'a/7', setupUrl: 'b' });
    // With two matches the widget is ambiguous, and the model keeps its old address.
    widgets = [...widgets, ...widgets];
    expect(resolve()).toMatchObject({ url: 'old' });
  });

  // The parameter is joined with "?" or, after an existing query, with "&". One that the address
  // already has is left alone, even with another value.
  it.each([
    [CreateChannel, 'C', 'http://a/b', 'http://a/b?channelid=C'],
    [CreateChannel, 'C', 'http://a/b?c=d', 'http://a/b?c=d&channelid=C'],
    [CreateChannel, 'C', 'http://a/b?channelid=D', 'http://a/b?channelid=D'],
    [UseBroadcastChannel, 'C', 'http://a/b', 'http://a/b?useBroadcast=1'],
    [UseBroadcastChannel, 'C', 'http://a/b?useBroadcast=0', 'http://a/b?useBroadcast=0'],
  ])('answers %s for %s at %s', (requestType, channelId, urlToUpdate, expected) => {
    const request = { requestType, channelId, urlToUpdate };
    expect(perform(OxCapabilityId.IAppCommunicate, request).urlToUpdate).toBe(expected);
  });

  describe('with widgets that follow data views', () => {
    // Gets one entry for each notice: the widget's id, followed by the values in the order of its
    // publishers.
    const heard: string[] = [];

    beforeEach(() => {
      heard.length = 0;
      dataModel.add('Order', [
        { Id: 1, Name: 'Paper' },
        { Id: 2, Name: 'Ink' },
      ]);
      dataModel.view('Order')!.setRow(0, true);
      // The first row is settled before anyone follows, so its selection does not appear among the
      // notices.
      vi.runAllTimers();
    });

    function follow(id: OxCapabilityId, model: OxBroadcastSubscribeModel): void {
      registry.registerCapability({
        capability: { id, model },
        handler: (args: OxCapabilityArguments<OxBroadcastSubscribeModel>) => {
          const { id: widget, publishers = [] } = args.capability.model!;
          heard.push([widget, ...publishers.map(({ value }) => value)].join(' '));
          return args;
        },
      });
    }

    it('tells subscribers of all columns of a new row together, and of the last value', () => {
      // Publishers match with or without brackets and in any case. Two subscribers of one column
      // both get its value, hence "Ink Ink" below.
      const subscribers = [
        { publisher: '[order].[id]', subscriber: 'a' },
        { publisher: 'Order.Name', subscriber: 'b' },
        { publisher: 'Order.Name', subscriber: 'c' },
      ];
      follow(OxCapabilityId.IBroadcastSubscribe, { id: 'one', subscribers });
      follow(OxCapabilityId.IBroadcastSubscribe, {
        id: 'two',
        subscribers: [{ publisher: 'ORDER.ID' }],
      });
      const view = dataModel.view('Order')!;
      view.setRow(1, true);
      vi.runAllTimers();
      expect(heard).toEqual(['one 2 Ink Ink', 'two 2']);

      heard.length = 0;
      // Three changes of one column before the timers run give a single notice with the last
      // value.
      ['Red', 'Green', 'Blue'].forEach((name) => view.set('Name', name));
      // A change of another column gives a notice of its own, so widget "one" hears twice and
      // "two", which follows only the id, once.
      view.set('Id', 3);
      // Row 0 is not the current row, so its 9 is not told to anyone.
      view.set('Id', 9, 0);
      vi.runAllTimers();
      expect(heard).toEqual(['one 2 Blue Blue', 'one 3 Blue Blue', 'two 3']);
      // The published values are kept under bracketed names: "[order].[id]" stays as the
      // subscriber wrote it, and "Order.Name" becomes "[Order].[Name]".
      expect(dataModel.view('Sys_Broadcast_Publish')!.dataRow()).toEqual({
        '[order].[id]': 3,
        '[Order].[Name]': 'Blue',
      });
    });

    it('tells of the values that an address has places for, now and later', () => {
      follow(OxCapabilityId.IInterpolateUrl, { id: 'w', url: '{Order.Id}/{Order.Name}' });
      dataModel.view('Order')!.setRow(1, true);
      vi.runAllTimers();
      // The first entry comes from following alone, with the values of row 0; the second comes
      // from the move to row 1.
      expect(heard).toEqual(['w 1 Paper', 'w 2 Ink']);
    });
  });
});
