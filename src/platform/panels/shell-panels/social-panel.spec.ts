/*
 * Checks the iframe address that the social panel renders for a given model, from a missing url
 * through token and channel parameters to a script address, which must leave src empty.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { OxShellSocialPanel } from './social-panel';
import type { OxCollaboratePanelModel } from './social-panel';

const tokenData = { token: 'T', expiresInSecs: 3600 };

describe('OxShellSocialPanel', () => {
  it.each<[OxCollaboratePanelModel, string]>([
    [{ tokenData }, ''],
    [{ url: 'https://a.example/' }, 'https://a.example/'],
    [{ url: 'https://a.example/?x=1', tokenData }, 'https://a.example/?x=1&token=T&expiresIn=3600'],
    [
      { url: 'https://a.example/', tokenData, channelId: 42 },
      'https://a.example/?token=T&expiresIn=3600&channelid=42#/embedded/channels',
    ],
    [{ url: ' java\nscript:alert(1)' }, ''],
  ])('frames %o', (collaboratePanelModel, address) => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    const fixture = TestBed.createComponent(OxShellSocialPanel);
    // Set before the first detectChanges, so that the first rendering already uses this row; the
    // default object with its panelWidth is replaced whole.
    fixture.componentInstance.model['collaboratePanelModel'] = collaboratePanelModel;
    fixture.detectChanges();
    expect(fixture.nativeElement.querySelector('iframe').getAttribute('src')).toBe(address);
  });
});
