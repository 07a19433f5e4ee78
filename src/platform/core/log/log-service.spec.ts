/*
 * Runs the log service with its default model and a silenced console, so each test reads back what
 * the service stored through `getLog` and, where it matters, what it passed on to the console.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxLogLevel } from '../enums/object-enums';
import { OxLogService } from './log-service';

describe('OxLogService', () => {
  let log: OxLogService;

  beforeEach(() => {
    for (const method of ['info', 'warn', 'error'] as const) {
      vi.spyOn(console, method).mockImplementation(() => undefined);
    }
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    log = TestBed.inject(OxLogService);
  });

  it('drops the 50 oldest entries together', () => {
    for (let number = 1; number <= 1049; number++) {
      log.info(`entry ${number}`);
    }
    expect(log.getLog()).toHaveLength(1049);
    // Trimming waits for the limit of 1000 plus a surplus of 50: 1049 entries all stay, the 1050th
    // reaches the sum, and entries 1 to 50 go in one `splice`.
    log.info('entry 1050');
    expect(log.getLog()).toHaveLength(1000);
    expect(log.getLog()[0].message).toBe('entry 51');
  });

  it('keeps errors, and only them, while it is off', () => {
    // `warn` checks `off` before it stores or prints anything; `error` has no such check.
    log.model.off = true;
    log.warn('unseen');
    log.error('seen');
    expect(log.getLog().map(({ message, type }) => [message, type])).toEqual([
      ['seen', OxLogLevel.Error],
    ]);
    expect(console.warn).not.toHaveBeenCalled();
    expect(console.error).toHaveBeenCalledWith('seen');
  });

  it('keeps no secrets', () => {
    log.info('GET https://host/hub?qv-token=abc', { UserPIN: '1234', user: 'ann' });
    expect(log.getLog()[0]).toMatchObject({
      message: 'GET https://host/hub?qv-token=***',
      data: { UserPIN: '***', user: 'ann' },
    });
  });
});
