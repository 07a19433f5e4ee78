/*
 * Checks how browser, system and device type are read from user agent texts, and how cookies are
 * written and read back. The describe functions are called directly with texts, while the services
 * come from TestBed and see a faked navigator, document or global.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxLogService } from '../log/log-service';
import { OxCookieService } from '../storage/cookie-service';
import { describeBrowser, describeSystem } from './browser-description';
import { OxFeatureDetectionService } from './feature-detection-service';

/**
 * Also names Safari, so it yields Chrome only because that mark is tried first.
 */
const chrome =
  'Mozilla/5.0 (Windows NT 10.0) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0.6099.71 Safari/537.36';
/**
 * The version has to come from "Version/16.6"; the number behind the Safari mark is 604.1.
 */
const safari =
  'Mozilla/5.0 (iPad; CPU OS 16_6 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/16.6 Mobile/15E148 Safari/604.1';

function useBrowser(userAgent: string): void {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
}

beforeEach(() => TestBed.configureTestingModule({ providers: [provideHttpClient()] }));
afterEach(() => vi.restoreAllMocks());

describe('describeBrowser', () => {
  // The last two rows match no known mark. 'Thing/2.5' is split at its slash, while 'unknown' has
  // none and falls back to the passed name and to '5.0 (X)', which parses to 5.
  it.each([
    [chrome, 'Chrome', '120.0.6099.71', 120],
    [safari, 'Safari', '16.6', 16],
    ['Mozilla/5.0 (X11; rv:109.0) Gecko/20100101 Firefox/115.0', 'Firefox', '115.0', 115],
    ['Thing/2.5', 'Thing', '2.5', 2],
    ['unknown', 'Netscape', '5', 5],
  ])('%s', (userAgent, name, fullVersion, majorVersion) => {
    expect(describeBrowser('Netscape', '5.0 (X)', userAgent)).toMatchObject({
      name,
      fullVersion,
      majorVersion,
    });
  });

  it('names the last system that matches', () => {
    // Both X11 and Linux match here, and the later entry of the list wins.
    expect(describeSystem('5.0 (X11; Linux x86_64)')).toBe('Linux');
    expect(describeSystem('5.0')).toBe('Unknown OS');
  });
});

describe('OxFeatureDetectionService', () => {
  // Apart from the device name, the two Android rows differ only in the word Mobile. The iPad text
  // has that word too, yet has to count as a tablet.
  it.each([
    ['Mozilla/5.0 (Linux; Android 14; Pixel) Chrome/120.0 Mobile Safari/537.36', 'Phone'],
    ['Mozilla/5.0 (Linux; Android 14; SM-X900) Chrome/120.0 Safari/537.36', 'Tablet'],
    [safari, 'Tablet'],
    [chrome, 'Desktop'],
  ])('%s', (userAgent, deviceType) => {
    useBrowser(userAgent);
    const detection = TestBed.inject(OxFeatureDetectionService);
    detection.onInitialize();
    expect(detection.getDeviceType()).toBe(deviceType);
    expect(detection.features.platform.app).toBe('Web');
  });

  it('counts every device inside the container as a phone', () => {
    vi.stubGlobal('cordova', {});
    vi.stubGlobal('device', { platform: 'iOS' });
    // A desktop user agent, so the phone result below cannot come from this text.
    useBrowser('Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15');
    const detection = TestBed.inject(OxFeatureDetectionService);
    detection.onInitialize();
    expect(detection.browserIsMobile()).toBe(true);
    expect(detection.getDeviceType()).toBe('Phone');
    expect(detection.isHybridAppIos).toBe(true);
    // restoreAllMocks() does not undo stubbed globals, so they are removed here.
    vi.unstubAllGlobals();
  });
});

describe('OxCookieService', () => {
  it('keeps JSON values under the application prefix', () => {
    const cookies = TestBed.inject(OxCookieService);
    cookies.configure({ name: 'A', port: '' });
    // Semicolon and equals sign are separators in cookie syntax, so the value survives only if it
    // is encoded.
    cookies.set('token', { id: 'x;=y' });
    expect(Object.keys(cookies.getAll())).toContain('A__token');
    expect(cookies.get('token')).toEqual({ id: 'x;=y' });
    cookies.delete('token');
    expect(cookies.check('token')).toBe(false);
    expect(cookies.get('token', 'default')).toBe('default');
  });

  it('writes attributes only together with an expiry', () => {
    const written = vi.spyOn(document, 'cookie', 'set').mockImplementation(() => undefined);
    const cookies = TestBed.inject(OxCookieService);
    cookies.configure({ name: 'A', port: '' });
    cookies.set('a', 1, undefined, '/', undefined, true);
    // Differs from the call before only in the expiry; Date(0) makes the expected text a fixed
    // one.
    cookies.set('a', 1, new Date(0), '/', undefined, true);
    expect(written.mock.calls).toEqual([
      ['A__a=1;'],
      ['A__a=1;expires=Thu, 01 Jan 1970 00:00:00 GMT;path=/;secure;samesite=None;'],
    ]);
  });

  it('answers with the default for a cookie that is not JSON', () => {
    // The lone percent sign of b is not valid URI encoding and must not disturb the reading of
    // A__a, whose abc is not JSON.
    vi.spyOn(document, 'cookie', 'get').mockReturnValue('b=%; A__a=abc');
    const warn = vi.spyOn(TestBed.inject(OxLogService), 'warn').mockImplementation(() => undefined);
    const cookies = TestBed.inject(OxCookieService);
    cookies.configure({ name: 'A', port: '' });
    expect(cookies.get('a', 1)).toBe(1);
    expect(warn).toHaveBeenCalledWith('Unable to parse cookie: A__a');
  });
});
