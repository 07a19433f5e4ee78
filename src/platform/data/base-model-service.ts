import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import type { OxSharedService } from '@platform/core/objects/shared-service';
import { logFailure } from './log-failure';
import type { OxDbObjectStore } from './storage/db-object-store';
import type { OxDbStorageService } from './storage/db-storage-service';

const schemaName = 'ox-file-schema';
const storeName = 'ox-file-store';

interface StoredItem {
  fileName: string;
  fileContent: unknown;
}

/** Items by key, each of which can be committed, rolled back and kept in the browser's database. */
export abstract class OxBaseModelService<
  T extends { id: string },
  TModel extends OxModel = OxModel,
> extends OxServiceBase<TModel> {
  protected readonly data = new Map<string, T>();
  protected saveItemOnCommit = true;

  constructor(
    sharedService: OxSharedService,
    private readonly storage: OxDbStorageService,
  ) {
    super(sharedService);
    storage.createSchema(schemaName).defineVersion(1, (database) => {
      database.createObjectStore(storeName, { keyPath: 'fileName' });
    });
  }

  override getDefaultModel(): TModel {
    return { objectName: 'OxBaseModelService', configKey: 'ox.data.model' } as TModel;
  }

  /** Whether a commit also saves the item. */
  set saveOnCommit(saveOnCommit: boolean) {
    this.saveItemOnCommit = saveOnCommit;
  }

  /** The ids of all items, in the order in which they were added. */
  get items(): string[] {
    return Array.from(this.data.values(), (item) => item.id);
  }

  getKey(key: string): string {
    return key;
  }

  item(key: string): T | undefined {
    return this.data.get(this.getKey(key));
  }

  hasItem(item: T): boolean {
    return this.item(item.id) === item;
  }

  /** Commits one item, or all without a key. */
  commit(key = ''): void {
    for (const itemKey of this.keysOf(key)) {
      this.commitItem(this.data.get(itemKey)!);
      if (this.saveItemOnCommit) {
        this.save(itemKey).catch((error: unknown) =>
          logFailure(`"${itemKey}" could not be saved.`, error),
        );
      }
    }
  }

  rollback(key = ''): void {
    this.keysOf(key).forEach((itemKey) => this.rollbackItem(this.data.get(itemKey)!));
  }

  remove(key: string): void {
    this.data.delete(this.getKey(key));
  }

  clear(): void {
    this.data.clear();
  }

  /** Keeps an item in the browser's database; without such an item nothing is written. */
  async save(key: string): Promise<void> {
    if (this.item(key)) {
      const record: StoredItem = { fileName: key, fileContent: this.dataToStore(key) };
      await (await this.openStore()).put(record);
    }
  }

  /** Brings a saved item back; rejects when nothing was saved under the key. */
  async load(key: string): Promise<StoredItem> {
    const record = await (await this.openStore()).get<StoredItem>(key);
    if (!record) {
      throw new Error(`Nothing is saved under "${key}".`);
    }
    this.storeToData(key, record.fileContent);
    return record;
  }

  protected dataToStore(key: string): unknown {
    return this.item(key);
  }

  protected storeToData(key: string, content: unknown): void {
    this.data.set(this.getKey(key), content as T);
  }

  protected abstract commitItem(item: T): void;
  protected abstract rollbackItem(item: T): void;

  private keysOf(key: string): string[] {
    if (!key) {
      return [...this.data.keys()];
    }
    return this.item(key) ? [this.getKey(key)] : [];
  }

  private async openStore(): Promise<OxDbObjectStore> {
    return (await this.storage.openDatabase(schemaName, 1)).getObjectStore(storeName);
  }
}
