/*
 * Exercises the embedded application card with injected services, where the tests supply only the
 * widget registry's answer. Cases go through show, which sets the server and the registry's
 * handler before it creates the component, because the address is already being resolved when show
 * returns. The tests then read resolvedUrl, the frame or the header, and change inputs or the
 * model to start further resolutions.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { EMPTY, Subject, of, throwError } from 'rxjs';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { AppCommunicatorAction } from '@platform/extras/communicator/app-communicator-message';
import { OxAppCommunicatorHostService } from '@platform/extras/extensions/app-communicator-host-service';
import { OxCapabilityId, OxExtensionMethod } from '@platform/extras/extensions/capability';
import { OxWidgetRegistryActivity } from '@platform/extras/extensions/widget-registry-activity';
import { OxSessionService } from '@platform/session/session-service';
import { OxEmbeddedApp } from './embedded-app';
import type { OxEmbeddedAppModel } from './embedded-app-model';

const { IAppCommunicate, IResolveUrl, IUseBroadcastChannel } = OxCapabilityId;

/**
 * The registry's handler answers with the same widget whatever is asked, so the results depend
 * only on the fields and capabilities of the model passed in.
 */
function show(model: OxEmbeddedAppModel) {
  localStorage.clear();
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideRouter([])] });
  TestBed.inject(OxSessionService).setConnection({ serverUrl: 'http://server' });
  TestBed.inject(OxWidgetRegistryActivity).createAndRegisterHandler(
    OxExtensionMethod.getWidget,
    OxActivityPhase.onActivity,
    (args) => ({ ...args, widgets: [{ url: 'http://a/:site', setupUrl: 'http://b' }] }),
  );
  const fixture = TestBed.createComponent(OxEmbeddedApp);
  fixture.componentRef.setInput('model', model);
  fixture.detectChanges();
  return { fixture, widget: fixture.componentInstance };
}

describe('OxEmbeddedApp', () => {
  // The url has to be non-empty for a search to start at all; the registry's answer then replaces
  // it, so "x" is not shown.
  const registered = { url: 'x', capabilities: [{ id: IResolveUrl }] };

  // An expected '' means that no address was shown. The case with a channel needs a pattern
  // because the channel's id is generated.
  it.each<[string, OxEmbeddedAppModel, string | RegExp]>([
    ['below the server', { url: 'apps/a' }, 'http://server/apps/a'],
    ['elsewhere', { url: 'https://a/b' }, 'https://a/b'],
    ['by a handler', { url: 'a', resolveUrlHandler: (url) => of(`http://${url}`) }, 'http://a'],
    ['by a handler that fails', { url: 'a', resolveUrlHandler: () => throwError(Error) }, ''],
    [
      'with a channel',
      {
        url: 'http://a?b=c',
        capabilities: [{ id: IAppCommunicate }, { id: IUseBroadcastChannel }],
      },
      /^http:\/\/a\?b=c&channelid=[\w-]+&useBroadcast=1$/,
    ],
    [
      'in the registry',
      { embeddedAppWidget: { ...registered, model: { site: 'S2' } } },
      'http://a/S2',
    ],
    [
      'for its setup',
      { embeddedAppWidget: { ...registered, model: { inSetupMode: true } } },
      'http://b',
    ],
    ['without fields', { embeddedAppWidget: { ...registered, model: {} } }, ''],
    ['in design mode', { url: 'http://a', isDesignMode: true }, ''],
  ])('finds the widget %s', (_name, model, address) => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    expect(show(model).widget.resolvedUrl).toEqual(
      typeof address === 'string' ? address : expect.stringMatching(address),
    );
  });

  it('closes its channel, so that nobody keeps its page', () => {
    const { fixture, widget } = show({ url: 'http://a', capabilities: [{ id: IAppCommunicate }] });
    const { appCommunicatorLibrary: communicator } = TestBed.inject(OxAppCommunicatorHostService);
    // The card keeps the id of its channel private, so the test reads it from the address.
    const id = new URL(widget.resolvedUrl).searchParams.get('channelid')!;
    // Opens the channel explicitly, so that the last check does not pass merely because there was
    // none.
    communicator.openChannel(id);
    expect(fixture.nativeElement.querySelector('iframe').title).toBe('Embedded application');
    fixture.destroy();
    expect(communicator.getChannelForId(id)).toBeUndefined();
  });

  it('hears applications of other hosts, one after the other', () => {
    const { fixture, widget } = show({ capabilities: [{ id: IAppCommunicate }] });
    const host = TestBed.inject(OxAppCommunicatorHostService);
    host.initiateAppCommunicatorLibrary();
    const channels = ['http://a/one', 'http://a/two', 'http://b/three'].map((address) => {
      fixture.componentRef.setInput('url', address);
      fixture.detectChanges();
      expect(widget.resolvedUrl).toContain(address);
      const { origin, searchParams } = new URL(widget.resolvedUrl);
      const source = searchParams.get('channelid')!;
      const data = { action: AppCommunicatorAction.ReadyForComms, source };
      const frame = fixture.nativeElement.querySelector('iframe').contentWindow;
      // A hand-made event can carry the origin and the window of a frame whose page is not loaded
      // in the test.
      window.dispatchEvent(new MessageEvent('message', { data, origin, source: frame }));
      expect(host.appCommunicatorLibrary.getChannelForId(source)).toMatchObject({ origin });
      return source;
    });
    expect(new Set(channels).size).toBe(2);
    expect(host.appCommunicatorLibrary.getChannelForId(channels[0])).toBeUndefined();
  });

  it('takes the newer of two forced answers, and goes on after none', () => {
    // Holds one open answer for each search, in the order asked: index 0 belongs to the first
    // display, index 1 to the forced one.
    const answers: Subject<string>[] = [];
    const model: OxEmbeddedAppModel = {
      url: 'a',
      resolveUrlHandler: () => {
        answers.push(new Subject());
        return answers.at(-1)!;
      },
    };
    const { widget } = show(model);
    widget.invalidate();
    answers[1].next('http://new');
    // The forced search has unsubscribed from this answer, so it must not replace the newer
    // address.
    answers[0].next('http://old');
    expect(widget.resolvedUrl).toBe('http://new');
    // The handler is read from the model at each search, so replacing it here is enough. One that
    // completes without a value leaves the address as it was and must not block the next search.
    model.resolveUrlHandler = () => EMPTY;
    widget.invalidate();
    model.resolveUrlHandler = () => of('http://last');
    widget.invalidate();
    expect(widget.resolvedUrl).toBe('http://last');
  });

  it('has a header for a title or actions, and runs no script of an address', () => {
    const model: OxEmbeddedAppModel = {
      resolveUrlHandler: () => of('javascript:alert(1)'),
      url: 'a',
    };
    const { fixture } = show(model);
    const element: HTMLElement = fixture.nativeElement;
    expect(element.querySelector('h2')).toBeNull();
    expect(element.querySelector('iframe')?.getAttribute('src')).toBe('');
    model.labelText = 'Orders';
    // The label is changed inside the model object, not through an input, so the view has to be
    // marked by hand.
    fixture.changeDetectorRef.markForCheck();
    fixture.detectChanges();
    expect(element.querySelector('h2')?.textContent).toBe('Orders');
  });
});
