/** States of a document version. */
export enum DocumentState {
  Draft = 0,
  ArchivedDraft = 1,
  Archived = 8,
  Published = 128,
}

/** Rendering states of a content item. */
export enum ImageState {
  Pending = 0,
  Imaged = 1,
  FormatNotSupported = 3,
  Exception = 4,
  PendingRerender = 5,
}

/** Output formats of the e-mail, export and save-copy actions. */
export enum ExportType {
  Native = 0,
  PDF = 1,
  Renderings = 2,
  WebPrint = 3,
  TIFF = 4,
  DocuSign = 5,
  Signature = 6,
}

/** How a content type finds related documents. */
export enum RelateOnOption {
  AnyRelatedField = 0,
  AllRelatedFields = 1,
  Custom = 2,
}

/** Display modes of an opened document, kept as texts in the preference of the desired view. */
export enum ViewerType {
  Native = '0',
  Image = '1',
  ImagePreview = '2',
  FormEdit = '3',
  Package = '4',
  PackagePreview = '5',
  ESignature = '6',
}
