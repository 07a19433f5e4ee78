import { randomUUID } from 'node:crypto';
import { ServerError } from '../protocol.ts';
import type { Audit } from './audits.ts';
import { createCompanySettings } from './connections.ts';
import { createDocuments, type StoredDocument } from './documents.ts';
import { FolderTree } from './folder-tree.ts';
import { Hub } from './hub.ts';
import { IdentityProvider } from './identity-provider.ts';
import { createPackages, type StoredPackage } from './packages.ts';
import type { Named } from './permissions.ts';
import { createAccounts, createRoles, type UserAccount } from './people.ts';
import { freezes, inboxes } from './places.ts';
import {
  createDefaultPreferences,
  defaultPreferencesName,
  readPreferences,
} from './preferences.ts';
import { createSavedSearches, type SavedSearch } from './searches.ts';

export type { UserAccount } from './people.ts';

/** An e-mail that the server has sent. */
export interface Mail {
  to: string[];
  subject: string;
  /** Markup. */
  body: string;
  attachments: { name: string; length: number }[];
}

/**
 * Everything that calls can change, in memory: a new one forgets all changes. What no call changes,
 * such as fields and content types, stands in constants beside this file.
 */
export class Company {
  readonly accounts: UserAccount[];
  readonly roles = createRoles();
  documents: StoredDocument[];
  packages: StoredPackage[];
  readonly folders = new FolderTree();
  inboxes: readonly Named[] = inboxes;
  freezes: readonly Named[] = freezes;
  /** Security classes of folders and inboxes, for those that have changed theirs. */
  readonly containerClasses = new Map<string, string>();
  /** What users have done to documents, the newest at the end. */
  readonly audits: Audit[] = [];
  savedSearches: SavedSearch[];
  readonly settings = createCompanySettings();
  private documentCount: number;
  private readonly initialPreferences: ReadonlyMap<string, string>;
  /** Lists that viewers page through, by the id under which they ask for them. */
  readonly cachedViews = new Map<string, { Key: string }[]>();
  /** What clients have uploaded, by the id of the content item or the one they were told. */
  readonly files = new Map<string, File>();
  /** Uploaded files that are pages, by the ids of these. */
  readonly pagePictures = new Map<string, File>();
  /** Signed-in users by token. */
  readonly sessions = new Map<string, UserAccount>();
  /** What clients send in parts or for an e-mail, by its path. */
  readonly temporaryFiles = new Map<string, Buffer>();
  /** Copies that wait to be fetched or sent, by their path, each for one user. */
  readonly preparedFiles = new Map<string, { file: File; userId: string }>();
  /** Every e-mail that was sent, the newest at the end. */
  readonly mails: Mail[] = [];
  /** Who has signed in at the signature service, by the token from there. */
  readonly signatureTokens = new Map<string, string>();
  readonly hub = new Hub();
  readonly identityProvider = new IdentityProvider();
  /** What the links in e-mails open, by their secret keys. */
  readonly approvalLinks = new Map<string, { account: UserAccount; versionId: string }>();
  /** Long messages between clients, by the id that they send each other instead. */
  readonly messages = new Map<string, string>();
  /** Each zone answers in a folder below the server's address. */
  readonly zones = [
    { name: 'Europe', path: '/europe', description: 'Workshop and offices in Lindau' },
    { name: 'Americas', path: '/americas', description: 'Sales and warehouse in Denver' },
  ];

  constructor(now: Date, documentCount: number) {
    this.accounts = createAccounts(now);
    this.documents = createDocuments(documentCount, now);
    this.documentCount = this.documents.length;
    this.packages = createPackages(now);
    this.initialPreferences = createDefaultPreferences(documentCount);
    this.savedSearches = createSavedSearches(now);
  }

  /** What holds for a user who has chosen nothing else. */
  get defaultPreferences(): ReadonlyMap<string, string> {
    const setting = this.settings.find(({ Name }) => Name === defaultPreferencesName);
    return new Map([
      ...this.initialPreferences,
      ...(setting ? readPreferences(setting.Value) : []),
    ]);
  }

  findUser(username: unknown): UserAccount | undefined {
    const wanted = String(username ?? '')
      .trim()
      .toLowerCase();
    return this.accounts.find((account) => account.record.Username.toLowerCase() === wanted);
  }

  getDocument(id: unknown): StoredDocument {
    const stored = this.documents.find(({ Document }) => Document.Id === id);
    if (!stored) throw new ServerError(`There is no document with the id ${id}.`);
    return stored;
  }

  getDocumentOfVersion(id: unknown): StoredDocument {
    const stored = this.documents.find(({ Version }) => Version.Id === id);
    if (!stored) throw new ServerError(`There is no version with the id ${id}.`);
    return stored;
  }

  /** A number for the next document, whose ids come from it. */
  nextNumber(): number {
    return ++this.documentCount;
  }

  signIn(account: UserAccount): string {
    const token = randomUUID();
    this.sessions.set(token, account);
    return token;
  }
}

/** A company whose newest documents came in within the last hours. */
export function createCompany(documentCount = 1200): Company {
  const now = new Date();
  now.setUTCMinutes(0, 0, 0);
  return new Company(now, documentCount);
}
