/*
 * Runs LoggingService with its real publishers and session, and replaces only the edges: console
 * methods, the date and the files of a device. The tests follow an entry from the level and area
 * check through the building of its texts to the console and the 'Logs' view. That view belongs to
 * a data layer which openDataLayer opens, so a test can log before or after that moment. Settings
 * live in localStorage and are shared state, which is why setUp has to come first in each test.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import {
  OxApplicationHost,
  OxFeatureDetectionService,
} from '@platform/core/features/feature-detection-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxSessionService } from '@platform/session/session-service';
import { fakeContainerFiles } from '../../../testing/container-files';
import { FlagUtils } from '../conversions/flag-utils';
import { LogArea, LogLevel } from '../enums/log-enums';
import { VyrEventService } from '../event-service';
import { DataViewLogPublisher } from './data-view-log-publisher';
import { LogInfo } from './log-entry';
import { LoggingService } from './logging-service';

function setUp() {
  // Must precede the injection: the LoggingService constructor copies stored settings over its
  // defaults, so leftovers of an earlier test would change the level or the switches.
  localStorage.clear();
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
  return TestBed.inject(LoggingService);
}

/** Brings what comes with the first screen. */
function openDataLayer(): OxDataViewModelService {
  const dataModel = TestBed.inject(OxDataViewModelService);
  TestBed.inject(DataViewLogPublisher).open(dataModel);
  return dataModel;
}

afterEach(() => {
  // The spies sit on the global console, which outlives the TestBed.
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

describe('LoggingService', () => {
  const { Debug, Warn, Error, All, Off } = LogLevel;
  const { Events, WebTraffic, None } = LogArea;

  // Each row holds the settings, the entry and the verdict. The setting must contain all bits of
  // the entry's area: WebTraffic alone rejects Events combined with WebTraffic, while None asks
  // for no bits and passes. The level must be at least the one set, so Warn fails against Error,
  // and Off lets not even Error through.
  it.each([
    [{ level: Error, area: LogArea.All }, { level: Warn, area: Events }, false],
    [{ level: Error, area: LogArea.All }, { level: Error, area: Events }, true],
    [{ level: All, area: LogArea.All }, { level: Debug, area: Events }, true],
    [{ level: Off, area: LogArea.All }, { level: Error, area: Events }, false],
    [{ level: Warn, area: WebTraffic }, { level: Error, area: Events }, false],
    [{ level: Warn, area: WebTraffic }, { level: Error, area: None }, true],
    [
      { level: Warn, area: WebTraffic },
      { level: Error, area: FlagUtils.or(Events, WebTraffic) },
      false,
    ],
  ])('with %j, lets %j through: %s', (settings, call, expected) => {
    const logging = setUp();
    logging.changeLevel(settings.level);
    logging.changeFunctionalArea(settings.area);
    const info = new LogInfo({ logLevel: call.level, functionalArea: call.area });
    expect(logging.shouldLog(info)).toBe(expected);
  });

  it('builds the texts only when they are written, and survives their failures', () => {
    const logging = setUp();
    const write = vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const data = vi.fn(() => 'data');
    // Info is below the default level Error, so none of the three functions may run.
    logging.info(new LogInfo(), data, data, data);
    // This entry is written, yet its stack and data functions stay uncalled because includeStack
    // and includeData are false by default.
    logging.error(new LogInfo(), () => 'broken', data, data);
    expect(data).not.toHaveBeenCalled();
    expect(write).toHaveBeenCalledWith(expect.stringContaining('Message: broken\r\n'));
    const failure = new TypeError('no text');
    logging.error(new LogInfo(), () => {
      throw failure;
    });
    // writeToLog catches what the message function throws and hands the error itself to
    // console.error, so the caller never sees it.
    expect(write).toHaveBeenLastCalledWith(failure);
  });

  it('lists the entries for the diagnostics screen, newest first', () => {
    const logging = setUp();
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    // Only Date is faked. It stands still until setSystemTime moves it on by a second, so the two
    // entries can't share a moment and their order is certain.
    vi.useFakeTimers({ toFake: ['Date'] });
    logging.error(new LogInfo(), () => 'first');
    // Opened between the two entries: the one logged before must still turn up in the view.
    const dataModel = openDataLayer();
    vi.setSystemTime(Date.now() + 1000);
    logging.error(new LogInfo(), () => 'second');
    vi.useRealTimers();
    const view = dataModel.view('Logs')!;
    expect(view.data.map((entry) => entry['Message'])).toEqual(['second', 'first']);
    // The view was fetched before this call, so clearing has to show through the object already
    // handed out.
    logging.clear();
    expect(view.data).toHaveLength(0);
  });

  it('keeps the entries of one user from the next', () => {
    const logging = setUp();
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    const session = TestBed.inject(OxSessionService);
    session.setConnection({ username: 'ann' });
    logging.error(new LogInfo(), () => 'of Ann');
    session.setConnection({ username: 'bob' });
    const dataModel = openDataLayer();
    // Ann's entry was logged before the data layer opened; the change of user must drop it, or
    // opening would show it to Bob.
    expect(dataModel.view('Logs')).toBeUndefined();
    logging.error(new LogInfo(), () => 'of Bob');
    session.setConnection({ username: 'eve' });
    // The same rule with the layer already open when the user changes.
    expect(dataModel.view('Logs')).toBeUndefined();
  });

  it('logs an event before its listeners run', () => {
    const logging = setUp();
    const order: string[] = [];
    // Keeps the text from "Event" to the end of that line, since the dot stops at a line break.
    vi.spyOn(console, 'info').mockImplementation((text) => order.push(/Event.*/.exec(text)![0]));
    // The default level, Error, would hold back info entries, so it is lowered before the first
    // event is bound.
    logging.changeLevel(LogLevel.Info);
    const events = TestBed.inject(VyrEventService);
    events.on('Refresh').subscribe(() => order.push('heard'));
    events.broadcast('Refresh', 1);
    expect(order).toEqual(["Event 'Refresh' bound", "Event 'Refresh' broadcast", 'heard']);
  });

  it('adds lines to the file of a device, one after another', async () => {
    const logging = setUp();
    const files = fakeContainerFiles();
    // Any host but Web leads LogToFile past the platform's log to the device file.
    TestBed.inject(OxFeatureDetectionService).features.platform.app = OxApplicationHost.Container;
    logging.LogToFile('too early');
    logging.toggleLogToFile();
    logging.LogToFile('first ?token=secret');
    logging.LogToFile('second');
    // LogToFile doesn't wait for its append, so the file is polled until it matches. The pattern
    // is anchored at both ends, which also proves that 'too early', sent before the switch was on,
    // was never written.
    await vi.waitFor(async () =>
      expect(await files.get('file:///data/VYR_Logs.txt')?.text()).toMatch(
        /^[^\n]+:first \?token=\*\*\*\n\n[^\n]+:second\n\n$/,
      ),
    );
  });
});
