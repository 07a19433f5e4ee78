import { UploadStatusFlags } from '@client/data/enums/capture-enums';
import type {
  CaptureMode,
  CaptureSource,
  CreateAsOption,
  UploadFailureKind,
} from '@client/data/enums/capture-enums';
import type { DocumentUploadResult } from '@client/data/records/upload-records';

/** A content type as lists show it. */
export interface ContentTypeItem {
  Name?: string;
  Id?: string;
}

/** The user's choices, which the session's data store remembers. */
export interface CaptureLandingOptions {
  captureFromOption?: CaptureSource;
  captureModeOption?: CaptureMode;
  selectedContentType?: ContentTypeItem;
  createAsOption?: CreateAsOption;
  /** Whether the viewer opens what was uploaded. */
  showAutoView: boolean;
  /** Whether a form is filled in before the upload. */
  hasMetaData: boolean;
}

/** What the options hand to the step that takes pictures or files. */
export interface CaptureChoice {
  option: CaptureSource;
  createAsOption: CreateAsOption;
  hasMetaData: boolean;
  contentType: ContentTypeItem;
  showAutoView: boolean;
  captureMode: CaptureMode;
}

/** A picture or file that is to be uploaded. */
export interface CapturedFile {
  /** Tells it from the others of its list. */
  fileName: string;
  /** Where the camera keeps a picture until it is on the server. */
  fileUrl?: string;
  fileType?: string;
  /** In megabytes. */
  size?: number;
  file: Blob;
  isSelected?: boolean;
  /** The document that it was sent as last. */
  document?: SentDocument;
  /** The `DocumentUploadArgs` of its document, once they were sent. */
  docUploadArgsJson?: string;
  /** What has become of it; unset until it is sent. */
  status?: UploadStatus;
}

/** A document that has been sent, whether or not it has arrived. */
export interface SentDocument {
  id: string;
  files: readonly CapturedFile[];
  /** How it was described when an answer got lost: the server may have it so. */
  lostDetails?: string;
  /** The one that the server may have besides: it was sent before files were added or taken out. */
  former?: SentDocument;
}

/** How far an upload has come, or one file of it. */
export class UploadStatus<Data = unknown> {
  constructor(
    public statusFlags = UploadStatusFlags.Pristine,
    public data?: Data,
    /** What went wrong, in words for the user. */
    public message?: string,
  ) {}
}

/** Whether one of the states is that of the file. */
export function hasStatus({ status }: CapturedFile, ...states: UploadStatusFlags[]): boolean {
  return !!status && states.includes(status.statusFlags);
}

/** How many files of a batch are through. */
export interface UploadCounts {
  uploadedCount: number;
  failedCount: number;
}

/** What an event tells of a batch. */
export interface UploadProgress extends UploadCounts {
  /** The new document's version, when the server has named it. */
  versionInfo?: DocumentUploadResult['Version'];
  failedItem?: UploadItem;
}

/** What the upload service tells of its batch when it is asked. */
export interface BatchStatus extends UploadCounts {
  totalDocsCount: number;
}

/** How a batch has ended that didn't go through as a whole. */
export interface UploadFailure {
  status: UploadFailureKind;
  uploadedCount: number;
  totalCount: number;
}

/** One file of a batch. */
export type UploadItem = CapturedFile & Required<Pick<CapturedFile, 'docUploadArgsJson'>>;
