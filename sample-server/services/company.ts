/*
 * Keeps the company's settings and tells the chat who is talking. Creating and updating start with
 * a check for an administrator, and both pass the request through readSetting before they touch
 * the list. That list belongs to the company object, so a change shows in later answers that send
 * the settings.
 */
import { randomUUID } from 'node:crypto';
import type { CompanySetting } from '../company/connections.ts';
import { companyInstances } from '../company/connections.ts';
import { defaultPreferencesName, readPreferences } from '../company/preferences.ts';
import type { Call, Service } from '../operation.ts';
import { ServerError } from '../protocol.ts';
import { requireAdministrator } from './document-rights.ts';

/** Refuses what nobody could read afterwards. */
function readSetting({ request }: Call): CompanySetting {
  const { Name, Value } = request;
  if (!Name) throw new ServerError('A setting needs a name.');
  // Called for its errors alone: the result is dropped, and the value is stored as it came.
  if (Name === defaultPreferencesName) readPreferences(Value);
  // InstanceId stands after the spread, so one sent by the client is overridden.
  return { ...request, InstanceId: companyInstances[0]!.Id, Type: request.Type ?? 0 };
}

function create(call: Call): CompanySetting {
  requireAdministrator(call.user);
  const { settings } = call.company;
  // The new id likewise replaces any that the request brought along.
  const setting = { ...readSetting(call), Id: randomUUID() };
  if (settings.some(({ Name }) => Name === setting.Name)) {
    throw new ServerError(`There is a setting named ${setting.Name} already.`);
  }
  settings.push(setting);
  return setting;
}

function update(call: Call): true {
  requireAdministrator(call.user);
  const { settings } = call.company;
  const index = settings.findIndex(({ Id }) => Id === call.request.Id);
  if (index < 0) throw new ServerError(`There is no setting with the id ${call.request.Id}.`);
  // Replaces the whole setting instead of merging it, so members that the request lacks are lost.
  // The id survives, because the request carries it.
  settings[index] = readSetting(call);
  return true;
}

export const companyService: Service = {
  Create: { run: create },
  Update: { run: update },
  GetChatData: {
    run: ({ user }) => ({
      Channel: 'furniture',
      UserName: user.record.Username,
      CompanyName: companyInstances[0]!.CompanyName,
      Prefix: 'Sample',
      IsGuest: user.record.IsGuest,
    }),
  },
};
