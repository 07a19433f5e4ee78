/** Brings a database to one version; may answer later. */
export type OxDbUpgrade = (database: IDBDatabase) => unknown;

/** The steps by which a browser database gets its stores. */
export class OxDbSchema {
  readonly versionDefinitions: Record<string, OxDbUpgrade> = {};

  constructor(readonly name: string) {}

  defineVersion(version: number, upgrade: OxDbUpgrade): void {
    this.versionDefinitions[`version ${version}`] = upgrade;
  }

  /** Runs the step of a version and gives its result, null for none; nothing without a step. */
  upgrade(database: IDBDatabase, version: number): unknown {
    const upgrade = this.versionDefinitions[`version ${version}`];
    return upgrade && (upgrade(database) ?? null);
  }
}
