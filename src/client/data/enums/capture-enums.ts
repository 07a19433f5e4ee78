/** Where the pictures or files of a capture come from. */
export enum CaptureSource {
  PhotoGallery = '0',
  Camera = '1',
  Scan = '2',
  Browse = '3',
}

/** Whether captured files become one document or one each. */
export enum CaptureMode {
  SingleDocument = '0',
  MultipleDocuments = '1',
}

/** How captured documents are created. */
export enum CreateAsOption {
  Published = '0',
  Draft = '1',
}

/** State of one upload item and of the upload service as a whole. */
export enum UploadStatusFlags {
  Pristine = '0',
  Uploaded = '1',
  Failed = '2',
  Uploading = '3',
  AllCompleted = '4',
  NothingToUpload = '5',
}

/** How much of a batch failed. */
export enum UploadFailureKind {
  Full = '0',
  Partial = '1',
}
