/*
 * Checks the lookup services against a real DataStoreService that the tests fill by hand, with no
 * server involved. Each test stores lists or settings under their keys and then asks a service,
 * which reads the store at the time of the call. Several tests store more as they go, so their
 * steps build on one another and can't be reordered.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { userPreferences } from '@client/data/constants/user-preferences';
import { GatewayPermission, UserFlags } from '@client/data/enums/entity-enums';
import { KeyValueList } from '@client/data/key-value-list';
import { CompanyInstanceService } from '@client/data/lookups/company-instance-service';
import { UserLocalService } from '@client/data/lookups/user-local-service';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { Utility } from '@client/data/lookups/utility';
import type { UserFilter } from '@client/data/lookups/utility';
import { CompanyInstance, User } from '@client/data/records/session-records';
import { SettingEntry, SlimRole } from '@client/data/records/shared-records';
import { DataStoreService } from '@client/data/store/data-store-service';

/**
 * Each user stands for one rule of the filter: ana is a plain active site user, ben is inactive
 * and no site user, pia is a proxy and rita is read-only. Ben's NoChange is treated as None before
 * excluded flags are tested, so he must not pass for a proxy.
 */
const users = [
  new User({ Id: 'ana', Username: 'ana', SiteUser: true, Active: true }),
  new User({ Id: 'ben', Username: 'ben', Flags: UserFlags.NoChange, Active: false }),
  new User({ Id: 'pia', Username: 'Workflow@x.ernal', SiteUser: true, Flags: UserFlags.Proxy }),
  new User({ Id: 'rita', Username: 'rita', SiteUser: true, ReadOnlyUser: true }),
];

describe('lookups of the session', () => {
  let store: DataStoreService;

  beforeEach(() => {
    store = TestBed.inject(DataStoreService);
    store.setData(DataStoreKeys.Users, users);
  });

  // An empty filter already drops pia, as Proxy is the default excluded flag, and rita, as
  // read-only users must be asked for. An empty excludedFlags list replaces that default, so pia
  // returns in the third row.
  it.each<[UserFilter, string[]]>([
    [{}, ['ana', 'ben']],
    [{ siteUsersOnly: true }, ['ana']],
    [{ excludedFlags: [], readOnlyUsers: true }, ['ana', 'ben', 'pia', 'rita']],
    [{ category: 'disabled' }, ['ben']],
  ])('filter users by %o', (filter, ids) => {
    const shown = TestBed.inject(Utility).getUsers(users, filter);

    expect(shown.map((user) => user.Id)).toEqual(ids);
  });

  it('name users, proxies and roles', () => {
    const utility = TestBed.inject(Utility);
    store.setData(DataStoreKeys.Roles, [new SlimRole({ Id: 'role', Name: 'Clerks' })]);

    // Rita is missing because only the proxy exclusion was lifted. Pia appears under the text for
    // her kind of proxy instead of her Username.
    expect(utility.getUsersDictionary(users, { excludedFlags: [] })).toEqual({
      ana: 'ana',
      ben: 'ben',
      pia: 'Workflow Proxy',
    });
    // Users and roles share one record, with roles added last, so a role would win over a user
    // with the same id.
    expect(utility.getUserRolesDictionary()).toMatchObject({ ana: 'ana', role: 'Clerks' });
  });

  it('show the queues of others unless they are restricted', () => {
    const service = TestBed.inject(UserLocalService);
    const [ana, ben] = users;
    const restriction = new SettingEntry({ Id: 'workflowQueuesRestricted', Value: 'true' });

    // Without the setting, queues aren't restricted and the site users are listed; ben isn't one,
    // so he doesn't get his own queue here.
    expect(service.getFilteredUserQueues(ben)).toEqual([ana]);
    store.setData(DataStoreKeys.CompanySettings, [restriction]);
    // Now restricted and without a stored permission, he gets only himself.
    expect(service.getFilteredUserQueues(ben)).toEqual([ben]);
    store.setData(DataStoreKeys.GatewayPermissions, GatewayPermission.WFAdmin);
    // WFAdmin lifts the restriction though the setting is still 'true'.
    expect(service.getFilteredUserQueues(ben)).toEqual([ana]);
  });

  it('read and change preferences at once, and tell who follows them', async () => {
    const service = TestBed.inject(UserPreferenceService);
    const { gridMaxRows } = userPreferences;
    const settings = KeyValueList.create([{ Key: gridMaxRows.key, Value: '50' }]);
    const followed = vi.fn();

    // No preferences are stored yet, so the fallback answers.
    expect(service.read(gridMaxRows, 500)).toBe(500);
    // Needed before the change below: setUserPreferenceLocal does nothing while no preferences are
    // stored.
    store.setData(DataStoreKeys.UserSettings, settings);
    store.getDataStoreSubject$(DataStoreKeys.UserSettings).subscribe(followed);
    const { Key, Value } = service.entryOf(gridMaxRows, 75);
    service.setUserPreferenceLocal(Key, Value);

    expect(service.read(gridMaxRows)).toBe(75);
    // The entry is replaced within the same list, not added beside the old one.
    expect(settings).toHaveLength(1);
    // Once on subscribing, with the stored list, and once for the change.
    expect(followed).toHaveBeenCalledTimes(2);
    expect((await firstValueFrom(service.getSingleUserPreference('none'))).Value).toBeUndefined();
  });

  it('read the switches of the quick search', async () => {
    // The string "true" and the number 1 must both come out as true; switches that aren't named
    // come out as false.
    const Value = '{"documentsInQS":"true","packagesInQS":1}';
    store.setData(DataStoreKeys.UserSettings, KeyValueList.create([{ Key: 'includeInQS', Value }]));

    const switches = await firstValueFrom(TestBed.inject(Utility).getQuickSearchPreferences());
    expect(switches).toMatchObject({
      documentsInQS: true,
      packagesInQS: true,
      foldersInQS: false,
      autoQuoteWildcardHyphens: false,
    });
  });

  it('find the company of the current database', async () => {
    const service = TestBed.inject(CompanyInstanceService);
    expect(await firstValueFrom(service.getCurrentCompany())).toBeNull();

    // Has to be stored before the call: getCurrentCompany reads the current database when it is
    // called, not when its stream is subscribed to.
    store.setData(DataStoreKeys.CurrentDB, 'DB2');
    store.setData(DataStoreKeys.UserCompanyInstances, [
      new CompanyInstance({ Name: 'DB1', CompanyName: 'One' }),
      new CompanyInstance({ Name: 'DB2', CompanyName: 'Two' }),
    ]);
    // 'DB2' is matched against Name, and the CompanyName of that record is returned.
    expect(await firstValueFrom(service.getCurrentCompanyName())).toBe('Two');
  });
});
