import type { OxObjectKind } from '../enums/object-enums';
import { copyProperties } from './copy-properties';

/** The fields that the model of every platform object shares; each class adds its own. */
export interface OxModel {
  /** The class's name in the platform, used for lookups and for the instance id. */
  objectName?: string;
  /** The configuration section merged into the model; without it the object is never configured. */
  configKey?: string;
  objectKind?: OxObjectKind;
  /** The object's id in the page. */
  objectId?: string;
  objectCreationDate?: Date;
}

let runningNumber = 0;

/** Base of every platform object: holds a model that starts from the class's defaults. */
export class OxModelObject<TModel extends OxModel = OxModel> {
  /** The object's name followed by its running number, unique in the page. */
  readonly instanceId: string;
  protected objectModel!: TModel;
  private readonly creationDate: Date;
  private kind?: OxObjectKind;

  constructor() {
    this.mergeDefaultIntoModel();
    this.creationDate = new Date();
    this.instanceId = `${this.objectName}${runningNumber++}`;
    this.kind = this.objectModel.objectKind;
    this.objectModel.objectCreationDate = this.creationDate;
  }

  get objectId(): string | undefined {
    return this.objectModel.objectId;
  }

  get objectKind(): OxObjectKind | undefined {
    return this.kind;
  }

  get objectName(): string | undefined {
    return this.objectModel.objectName;
  }

  get objectCreationDate(): Date {
    return this.creationDate;
  }

  /** A fresh record of the class's defaults. Runs before the fields of the class are set. */
  getDefaultModel(): Partial<TModel> | undefined {
    return {};
  }

  getModel(): TModel {
    return this.objectModel;
  }

  /** Makes the given record the object's model, after filling in what it lacks from the defaults. */
  setModel(model: TModel): void {
    this.mergeDefaultIntoModel(model);
    this.objectModel.objectCreationDate = this.creationDate;
    this.objectModel.objectKind = this.kind;
  }

  setObjectId(objectId: string | undefined): void {
    this.objectModel.objectId = objectId;
  }

  setObjectKind(objectKind: OxObjectKind): void {
    this.kind = objectKind;
    this.objectModel.objectKind = objectKind;
  }

  /**
   * Copies values into the target, which is changed in place. Unless told otherwise it replaces what
   * the target has, and merges records key by key. Without a source or target, the other is returned.
   */
  copyProperties<T extends object>(
    source: object | null | undefined,
    target: T,
    overwrite = true,
    onlyExisting = false,
    deep = true,
  ): T {
    return target
      ? copyProperties(source, target, { overwrite, onlyExisting, deep })
      : (source as T);
  }

  /** Puts all that a model has in the place of the defaults, and returns these. */
  mergeIntoDefaultModel(defaults: Partial<TModel>, model: TModel): TModel {
    return this.copyProperties(model, defaults, true, false, false) as TModel;
  }

  /** Fills what the model lacks from the class's defaults and keeps the result as the model. */
  protected mergeDefaultIntoModel(model: TModel = {} as TModel): void {
    const defaults = this.getDefaultModel();
    if (defaults) {
      if (defaults.objectName === undefined) {
        console.error(
          `Did you forget to define objectName in your default model for class [${this.constructor.name}] ?`,
        );
      }
      copyProperties(defaults, model, { overwrite: false, deep: false });
    }
    this.objectModel = model;
  }
}
