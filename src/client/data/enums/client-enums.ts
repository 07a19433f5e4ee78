/** Preference keys of the action favourites, one for each action menu. */
export enum FavouritesPreference {
  RetrieveActionsFavourites = 'RetrieveActionsFavourites',
  ViewerActionsFavourites = 'ViewerActionsFavourites',
  WorkflowActionsFavourites = 'WorkflowActionsFavourites',
  ApprovalRequestsActionsFavourites = 'ApprovalRequestsActionsFavourites',
}

/** Values stored in the biometric sign-in records. */
export enum BiometricStatus {
  BIOMETRIC_ENABLED = 'biometricEnabled',
  BIOMETRIC_NON_FIRST_TIME_USER = 'biometricNonFirstTimeUser',
}

/** How the viewer shows a document's audit information; also the stored preference values. */
export enum AuditInfoDisplay {
  AlwaysShow = 'alwaysShow',
  AlwaysHide = 'alwaysHide',
  Inherit = 'inherit',
}

/** Kinds of nodes in the folder and inbox tree. */
export enum ContainerType {
  Folder = 'Folder',
  Inbox = 'Inbox',
}

/** Layout breakpoints in CSS pixels. */
export enum FormFactor {
  Small = 600,
  Medium = 1024,
  Large = 1440,
  ExtraLarge = 1920,
}

/** Keys under which marks of data-contract fields are recorded. */
export enum MetadataKeys {
  IsDate = 'custom:annotations:isDate',
  IsKeyValuePairCollection = 'custom:annotations:IsKeyValuePairCollection',
}
