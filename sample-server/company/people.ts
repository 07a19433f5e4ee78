import { idOf } from './ids.ts';

/** A user with what only the server knows: secrets, ways to sign in, stored preferences. */
export interface UserAccount {
  record: User;
  password: string;
  pin: string;
  /** Kinds of sign-in: 0 by password, 2 through the identity provider. */
  providers: number[];
  /** Names of the zones that know the user. */
  zones: string[];
  /** The user's own preferences; the defaults hold for all others. */
  preferences: Map<string, string>;
}

export interface User {
  Id: string;
  Username: string;
  FirstName: string;
  LastName: string;
  Active: boolean;
  Flags: number;
  InstanceAdmin: boolean;
  ReadOnlyUser: boolean;
  SiteUser: boolean;
  RoleMembership: string[];
  [field: string]: unknown;
}

export interface Role {
  Id: string;
  Name: string;
}

const proxyFlag = 4;

const roleNames = [
  'Everyone',
  'Accounts',
  'Sales',
  'Purchasing',
  'Warehouse',
  'Human Resources',
  'Management',
];

export function createRoles(): Role[] {
  return roleNames.map((name, index) => ({ Id: idOf('role', index + 1), Name: name }));
}

export function roleId(name: string): string {
  return idOf('role', roleNames.indexOf(name) + 1);
}

/** The login that the server prints at its start; every user has this password. */
export const sampleLogin = { username: 'anna.keller', password: 'Oak4Table!' };

interface Person {
  name: string;
  roles: string[];
  zones?: string[];
  providers?: number[];
  differs?: Partial<User>;
}

// The order fixes the ids.
const people: Person[] = [
  { name: 'Anna Keller', roles: ['Accounts', 'Management'], differs: { InstanceAdmin: true } },
  { name: 'Ben Ortiz', roles: ['Warehouse'], zones: ['Europe', 'Americas'] },
  { name: 'Carla Diaz', roles: ['Sales'], zones: [] },
  { name: 'David Cho', roles: ['Purchasing'], providers: [0, 2] },
  { name: 'Ines Martin', roles: ['Sales'], providers: [2] },
  { name: 'Tom Reid', roles: ['Warehouse'], differs: { Active: false } },
  { name: 'Priya Nair', roles: ['Accounts'] },
  { name: 'Lukas Brandt', roles: ['Purchasing', 'Management'] },
  { name: 'Sofia Rossi', roles: ['Human Resources'] },
  { name: 'Marie Dubois', roles: ['Human Resources', 'Management'] },
  { name: 'Jonas Weber', roles: ['Sales'] },
  { name: 'Grace Okafor', roles: ['Accounts'] },
  { name: 'Henrik Lund', roles: ['Warehouse'] },
  { name: 'Olivia Hart', roles: ['Management'] },
  { name: 'Audit Guest', roles: [], differs: { ReadOnlyUser: true } },
];

function usernameOf({ name }: Person): string {
  return name.toLowerCase().replace(' ', '.');
}

function createAccount(person: Person, index: number, now: Date): UserAccount {
  const [firstName, lastName] = person.name.split(' ') as [string, string];
  const username = usernameOf(person);
  return {
    record: {
      Id: idOf('user', index + 1),
      Username: username,
      FirstName: firstName,
      LastName: lastName,
      Active: true,
      Flags: 0,
      ConnectionId: null,
      DistinguishedName: null,
      UserPrincipalName: `${username}@alderfinch.example`,
      NetBiosName: null,
      InstanceAdmin: false,
      HasPassword: true,
      SiteUser: true,
      Named: true,
      DirectGatewayPermissions: 0,
      RoleMembership: ['Everyone', ...person.roles].map(roleId),
      IsMultiuser: false,
      ReadOnlyUser: false,
      RequireNewPassword: false,
      PasswordExpired: false,
      EmailValidated: new Date(now.getTime() - 400 * 86_400_000),
      IsProxyGuest: false,
      ProxyGuestAuthId: null,
      LastLogon: now,
      IsGuest: false,
      ...person.differs,
    },
    password: sampleLogin.password,
    pin: '2468',
    providers: person.providers ?? [0],
    zones: person.zones ?? ['Europe'],
    preferences: new Map(),
  };
}

/** Does the server's own work, such as workflow steps without a person. Nobody signs in as it. */
function createSystemAccount(now: Date): UserAccount {
  const account = createAccount({ name: 'System Account', roles: [] }, people.length, now);
  account.record.Username = 'Workflow@server.ernal';
  account.record.Flags = proxyFlag;
  account.record.HasPassword = false;
  return { ...account, password: '', providers: [], zones: [] };
}

export function createAccounts(now: Date): UserAccount[] {
  return [
    ...people.map((person, index) => createAccount(person, index, now)),
    createSystemAccount(now),
  ];
}

export function userId(name: string): string {
  return idOf('user', people.findIndex((person) => person.name === name) + 1);
}

export function isRole(id: string): boolean {
  return roleNames.some((name) => roleId(name) === id);
}

/** The name under which a user or a role is shown where something waits for it. */
export function assigneeName(id: string): string {
  const person = people.find((_person, index) => idOf('user', index + 1) === id);
  return person ? usernameOf(person) : (roleNames.find((name) => roleId(name) === id) ?? '');
}
