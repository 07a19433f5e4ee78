/*
 * Checks that reserved characters in values, file names and the token survive in an address: `+`
 * becomes `%2B`, as a bare one could be read as a space.
 */
import { TestBed } from '@angular/core/testing';
import { OxSessionService } from '@platform/session/session-service';
import { ClientSession } from '@client/data/session/client-session';
import { FileEndpoint } from './file-endpoint';

describe('FileEndpoint', () => {
  it('writes values, file names and the token so that they stay whole', () => {
    TestBed.configureTestingModule({
      providers: [
        { provide: OxSessionService, useValue: { serverUrl: 'https://server/vd' } },
        { provide: ClientSession, useValue: { token: 'a+/= b' } },
      ],
    });
    const endpoint = TestBed.inject(FileEndpoint);
    const address = (functionName: string, parameters: string) =>
      `https://server/vd/GetFile.ashx?functionName=${functionName}&${parameters}&qv-token=a%2B%2F%3D%20b`;
    // Cuts off the two random numbers at the end, which no expected text can foretell.
    const withoutEnd = (text: string) => text.replace(/&z=0\.\d+(e-\d+)?zz0\.\d+(e-\d+)?$/, '');
    expect(withoutEnd(endpoint.pageImage('v/1', 2))).toBe(
      address('GetImage', 'versionId=v%2F1&pageNum=2&redacted=true&annotated=true&isNative=false'),
    );
    // Only the name is encoded; the slash after the folder stays.
    expect(withoutEnd(endpoint.exportedResult('a b.xlsx'))).toBe(
      address('DownloadResult', 'exportResult=DownloadTemp/a%20b.xlsx'),
    );
    // Two addresses of the same content differ by those random numbers.
    expect(endpoint.signedContent('e')).not.toBe(endpoint.signedContent('e'));
  });
});
