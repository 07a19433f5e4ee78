/*
 * Tests when a service built on the base class starts its work, which settings it then holds, and
 * how start arguments are taken from an address. The service tests create the service first, begin
 * the load, answer the pending request by hand and then wait for the start, which the test service
 * counts.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { provideHttpClient } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { readStartArguments } from '../start/start-arguments';
import { OxSysConfigLoader } from '../start/sys-config-loader';
import { OxObjectManager } from './object-manager';
import type { OxModel } from './model-object';
import { OxServiceBase } from './service-base';
import { OxSharedService } from './shared-service';

interface ThingModel extends OxModel {
  size?: number;
}

@Injectable({ providedIn: 'root' })
class ThingService extends OxServiceBase<ThingModel> {
  /**
   * Set after super() has returned, so it counts only starts that come later than the base
   * constructor.
   */
  starts = 0;

  constructor(shared: OxSharedService) {
    super(shared);
  }

  /**
   * The configKey names the section of sysconfig.json that belongs to this service.
   */
  override getDefaultModel() {
    return { objectName: 'ThingService', configKey: 'thing', size: 1 };
  }

  override onInitialize(): void {
    this.starts++;
    super.onInitialize();
  }
}

describe('OxServiceBase', () => {
  let http: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpTestingController);
  });

  it('takes its section once the configuration has been read, then starts', async () => {
    const thing = TestBed.inject(ThingService);
    const loading = TestBed.inject(OxSysConfigLoader).load();
    // The request is still unanswered here, so nothing may have started yet.
    expect(thing.starts).toBe(0);
    http.expectOne('sysconfig.json').flush({ thing: { size: 3, unknown: 1 } });
    await loading;
    await vi.waitFor(() => expect(thing.starts).toBe(1));
    expect(thing.model.size).toBe(3);
    // A key without a default stays out of the model, while config keeps the whole section.
    expect(thing.model).not.toHaveProperty('unknown');
    expect(thing.config).toEqual({ size: 3, unknown: 1 });
    expect(OxObjectManager.current.getServiceByName('thingservice')).toBe(thing);
  });

  // The last body fails on its trailing comma, and its warning must contain a digit.
  it.each([
    [404, '', /not\sfound/],
    [200, '', /can't be read: \S/],
    [200, '{ "thing": { "size": 3 }, }', /can't be read: .*\d/],
  ])('starts with its defaults after %i "%s", and says why', async (status, text, reason) => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    const thing = TestBed.inject(ThingService);
    const loading = TestBed.inject(OxSysConfigLoader).load();
    http.expectOne('sysconfig.json').flush(text, { status, statusText: 'Told' });
    await loading;
    await vi.waitFor(() => expect(thing.starts).toBe(1));
    expect(thing.model.size).toBe(1);
    expect(warn.mock.calls).toEqual([[expect.stringMatching(reason)]]);
  });
});

// Names become lower case while values keep theirs, repeated names collect their values in order,
// and a query before the # wins over one behind it.
describe('readStartArguments', () => {
  it.each([
    ['http://host/?A=1&x=a&x=b#/home', { a: ['1'], x: ['a', 'b'] }],
    ['http://host/#/login?languageLocaleId=es-MX', { languagelocaleid: ['es-MX'] }],
    ['http://host/?a=1#/login?a=2', { a: ['1'] }],
    ['http://host/', {}],
  ])('%s', (address, expected) => {
    expect(Object.fromEntries(readStartArguments(address))).toEqual(expected);
  });
});
