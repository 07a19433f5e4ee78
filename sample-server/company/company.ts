import { randomUUID } from 'node:crypto';
import { createCompanySettings } from './connections.ts';
import { createDocuments, type StoredDocument } from './documents.ts';
import { createAccounts, createRoles, type UserAccount } from './people.ts';
import { createSavedSearches, type SavedSearch } from './searches.ts';

export type { UserAccount } from './people.ts';

/**
 * Everything that calls can change, in memory: a new one forgets all changes. What no call changes,
 * such as fields and content types, stands in constants beside this file.
 */
export class Company {
  readonly accounts: UserAccount[];
  readonly roles = createRoles();
  readonly documents: StoredDocument[];
  readonly savedSearches: SavedSearch[];
  readonly settings = createCompanySettings();
  /** Signed-in users by token. */
  readonly sessions = new Map<string, UserAccount>();
  /** Each zone answers in a folder below the server's address. */
  readonly zones = [
    { name: 'Europe', path: '/europe', description: 'Workshop and offices in Lindau' },
    { name: 'Americas', path: '/americas', description: 'Sales and warehouse in Denver' },
  ];

  constructor(now: Date) {
    this.accounts = createAccounts(now);
    this.documents = createDocuments(now);
    this.savedSearches = createSavedSearches(now);
  }

  findUser(username: unknown): UserAccount | undefined {
    const wanted = String(username ?? '')
      .trim()
      .toLowerCase();
    return this.accounts.find((account) => account.record.Username.toLowerCase() === wanted);
  }

  signIn(account: UserAccount): string {
    const token = randomUUID();
    this.sessions.set(token, account);
    return token;
  }
}

/** A company whose newest documents came in within the last hours. */
export function createCompany(): Company {
  const now = new Date();
  now.setUTCMinutes(0, 0, 0);
  return new Company(now);
}
