import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys, dataStoreKeyOf } from '@client/data/constants/data-store-keys';
import { applyDeploymentSettings } from '@client/data/constants/deployment-settings';
import { environment } from '@client/data/constants/environment';

describe('data store keys', () => {
  it('find the key of an answer field by the name of the member', () => {
    expect(dataStoreKeyOf('Inboxes')).toBe('Inboxed');
    expect(dataStoreKeyOf('FormSetTemplatePackages')).toBe(DataStoreKeys.FormSetTemplatePackages);
    expect(dataStoreKeyOf('FolderWatchers')).toBeUndefined();
    expect(dataStoreKeyOf('toString')).toBeUndefined();
  });
});

describe('deployment settings', () => {
  it('reach the constants, and the server address only while sign-in has set none', () => {
    applyDeploymentSettings({ docuSignDomain: 'sign.test', baseUrl: 'https://a.test', other: 1 });
    applyDeploymentSettings({ docuSignClientId: 5, baseUrl: 'https://b.test' });
    applyDeploymentSettings(undefined);

    expect(AppConstants.DOCUSIGN_DOMAIN).toBe('sign.test');
    expect(AppConstants.DOCUSIGN_CLIENT_ID).toBe('');
    expect(environment.baseUrl).toBe('https://a.test');
  });
});
