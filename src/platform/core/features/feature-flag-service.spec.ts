/*
 * Drives OxFeatureFlagService with fake timers and a mocked HTTP backend. The setup starts the
 * load and subscribes to one flag, so each test begins with the projects request open and the
 * default answer still waiting; `answers` gathers what arrives.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { OxFeatureFlagService } from './feature-flag-service';

const flag = 'ff-ox-num-notification';

describe('OxFeatureFlagService', () => {
  let flags: OxFeatureFlagService;
  let http: HttpTestingController;
  let answers: unknown[];

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    http = TestBed.inject(HttpTestingController);
    flags = TestBed.inject(OxFeatureFlagService);
    flags.config = {
      product: 'ox',
      baseVersion: '1',
      features: { [flag]: true },
      flagServiceUrl: 'https://flags',
      flagServiceKey: 'key',
    };
    flags.onInitialize();
    answers = [];
    flags.getFeatureFlagByKey(flag).subscribe((value) => answers.push(value));
  });

  afterEach(() => vi.useRealTimers());

  it('answers from the configuration until the features arrive', () => {
    vi.advanceTimersByTime(500);
    expect(answers).toEqual([true]);

    const projects = http.expectOne('https://flags/api/v1/projects');
    expect(projects.request.headers.get('Authorization')).toBe('Bearer key');
    projects.flush({ projects: [{ id: 'p', name: 'ox-1' }] });
    // Only sent once a project named "ox-1", product and base version joined by a hyphen, has been
    // found.
    http
      .expectOne('https://flags/api/v1/features?projectId=p')
      .flush({ features: [{ id: flag, environments: { production: { enabled: false } } }] });
    // The service publishes the map before it sets isFlagSet, so this answer too passes through
    // the 500 ms delay.
    vi.advanceTimersByTime(500);
    expect(answers).toEqual([true, false]);

    // With the flags set, answers come synchronously; the unknown key falls back to the
    // configuration, which yields false.
    flags.getFeatureFlagByKey(flag).subscribe((value) => answers.push(value));
    flags.getFeatureFlagByKey('unknown').subscribe((value) => answers.push(value));
    expect(answers).toEqual([true, false, false, false]);
  });

  it('keeps the defaults when the service fails', () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    http.expectOne('https://flags/api/v1/projects').error(new ProgressEvent('error'));
    vi.advanceTimersByTime(500);
    expect(answers).toEqual([true]);
    expect(flags.isFlagSet).toBe(false);
  });
});
