/*
 * Holds fixed records about links to another system: a connection with two queries and the rows
 * they answer, the company's instances and the clients connected to one of them. These constants
 * are built once at load, where order matters: query reads queryRows, so the rows must exist
 * before dataLinkQueries is built. Only the settings come from an exported function, which builds
 * a new list for each caller.
 */
import { idOf } from './ids.ts';
import { customers, suppliers } from './partners.ts';
import { userId } from './people.ts';
import { permission } from './permissions.ts';

/**
 * Months count from 0 here, so 8 means September.
 */
const created = new Date(Date.UTC(2023, 8, 12));

/**
 * Both queries embed this same object, so a change to it would show in each of them.
 */
const connection = {
  Id: idOf('dataLink', 10),
  Name: 'Bookkeeping',
  DataLinkType: 'SQL',
  Definition: null,
  Created: created,
  Modified: created,
  MachineId: null,
  IsUninitialized: false,
  EffectivePermissions: permission.full,
};

/**
 * The columns are the keys of the first row, so the name needs an entry in queryRows with at least
 * one row, or loading fails. Suppliers yields Name and Article, and only Name, at index 0, gets a
 * target in DisposeTo.
 */
function query(n: number, name: string, parameters: string[]) {
  return {
    Id: idOf('dataLink', n),
    ConnectionId: connection.Id,
    Name: name,
    QueryDefinition: JSON.stringify({
      Params: Object.fromEntries(parameters.map((parameter) => [parameter, { Value: '' }])),
      Columns: Object.keys(queryRows[name]![0]!).map((column, index) => ({
        Name: column,
        DisposeTo: index === 0 ? '$doc.$storedField' : '',
      })),
    }),
    UpdateDefinition: null,
    Created: created,
    Modified: created,
    EffectivePermissions: permission.full,
    DataLinkConnection: connection,
    ReturnAllData: true,
    DontValidateParameters: false,
  };
}

/** What the other system answers, by the names of the queries. */
export const queryRows: Record<string, Record<string, unknown>[]> = {
  Suppliers: suppliers.map(({ name, article }) => ({ Name: name, Article: article })),
  Customers: customers.map(({ name, city }, index) => ({
    Name: name,
    City: city,
    Since: new Date(Date.UTC(2012 + index, 3, 1, 12)),
  })),
};

/** Queries of another system that offer values for a field. */
export const dataLinkQueries = [query(1, 'Suppliers', ['@LOOKUP']), query(2, 'Customers', [])];

/**
 * The client connections and the settings take their InstanceId from the first entry, so its place
 * matters. Both entries share one CompanyId.
 */
export const companyInstances = [
  { Name: 'AlderFinch', CompanyName: 'Alder & Finch Furniture' },
  { Name: 'AlderFinchArchive', CompanyName: 'Alder & Finch Furniture, until 2020' },
].map(({ Name, CompanyName }, index) => ({
  Id: idOf('instance', index + 1),
  CompanyId: idOf('instance', 100),
  Name,
  Server: 'SAMPLE-DB',
  HostServer: 'SAMPLE-DB',
  HostDB: 'Host',
  Description: null,
  Active: true,
  Group: null,
  Created: created,
  CompanyName,
}));

/**
 * For systray and OFFICE-07 the ConnectionId is systray-OFFICE-07. The machine's name also serves
 * as its id.
 */
function clientConnection(hub: string, machine: string) {
  return {
    ConnectionId: `${hub}-${machine}`,
    UserId: userId('Anna Keller'),
    MachineName: machine,
    IPAddress: '192.0.2.17',
    MachineId: machine,
    Hub: hub,
    PingStart: created,
    InstanceId: companyInstances[0]!.Id,
    Domain: 'ALDERFINCH',
  };
}

export const trayConnections = [clientConnection('systray', 'OFFICE-07')];
export const automationConnections = [clientConnection('automation', 'SCAN-01')];

export interface CompanySetting {
  Id: string;
  InstanceId: string;
  Name: string;
  Type: number;
  Value: string;
}

/** Settings of the whole company. Clients look them up by id and by name, so both are the same. */
export function createCompanySettings(): CompanySetting[] {
  // Each call makes new objects, so changing a setting of one company leaves those of another
  // alone.
  return Object.entries({
    autoQuoteWildcardHyphens: 'true',
    DisableEmailAttachment: 'false',
    EnableCertimo: 'false',
    workflowQueuesRestricted: 'false',
  }).map(([name, value]) => ({
    Id: name,
    InstanceId: companyInstances[0]!.Id,
    Name: name,
    Type: 0,
    Value: value,
  }));
}
