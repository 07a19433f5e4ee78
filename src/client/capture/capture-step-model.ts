import type { CaptureMode, CaptureSource, CreateAsOption } from '@client/data/enums/capture-enums';
import type { CaptureLandingOptions, CapturedFile, ContentTypeItem } from './capture-records';

/** What the steps of the capture screen know of the user's choices and files. */
export class CaptureStepModel implements CaptureLandingOptions {
  captureFromOption?: CaptureSource;
  captureModeOption?: CaptureMode;
  selectedContentType?: ContentTypeItem;
  createAsOption?: CreateAsOption;
  showAutoView = false;
  hasMetaData = false;
  capturedFiles: CapturedFile[] = [];
}
