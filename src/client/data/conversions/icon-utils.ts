import { EntityIcon, EntityType } from '@client/data/enums/entity-enums';

/** Names of the icons of result rows. */
export class IconUtils {
  /** A document is shown by its extension, a container by its kind. */
  static getIconType(entityType: number, extension?: string | null): string {
    switch (entityType) {
      case EntityType.Document:
        return extension ? extension.toLowerCase() : EntityIcon.Default_Icon;
      case EntityType.Inbox:
        return EntityIcon.Inbox_Icon;
      case EntityType.Folder:
        return EntityIcon.Folder_Icon;
      case EntityType.Package:
        return EntityIcon.Package_icon;
      default:
        return EntityIcon.Default_Icon;
    }
  }
}
