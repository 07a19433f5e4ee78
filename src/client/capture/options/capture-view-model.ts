/*
 * Holds the options that the first capture step shows, and carries them between that step and the
 * session's data store. Creating the model asks for the content types; the step then calls one of
 * the two methods that fill in the options, depending on the device. After each change the step
 * writes the new values into the model and has them stored. Stored options win over those of an
 * unsent capture, and these win over the fixed defaults.
 */
import { inject } from '@angular/core';
import { oxStrKey } from '@platform/core/utils/text';
import { AppConstants } from '@client/data/constants/app-constants';
import { DataStoreKeys } from '@client/data/constants/data-store-keys';
import { CaptureMode, CaptureSource, CreateAsOption } from '@client/data/enums/capture-enums';
import { ContentTypeService } from '@client/data/proxies/content-type-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { DataStoreService } from '@client/data/store/data-store-service';
import { appStrings } from '@client/strings/app-strings';
import type { AppStringKey } from '@client/strings/app-strings';
import type { CaptureLandingOptions, ContentTypeItem } from '../capture-records';
import { CaptureUploadService } from '../capture-upload-service';

/** An option with the string id of its label. */
interface LabelledOption<Value> {
  value: Value;
  label: string;
}

function option<Value>(value: Value, text: AppStringKey): LabelledOption<Value> {
  return { value, label: oxStrKey(appStrings.$id, text) };
}

/** The options of a capture, as the session remembers them. Make it as a field: it uses `inject`. */
export class CaptureViewModel implements CaptureLandingOptions {
  /**
   * The four optional fields are empty until the options have been taken up. `CaptureOption`
   * doesn't go on while one of them is missing.
   */
  captureFromOption?: CaptureSource;
  captureModeOption?: CaptureMode;
  selectedContentType?: ContentTypeItem;
  createAsOption?: CreateAsOption;
  showAutoView = false;
  hasMetaData = false;
  /**
   * Not readonly, unlike the other two lists, because mobile devices get a different set.
   */
  captureFromOptions = [option(CaptureSource.Scan, 'scan'), option(CaptureSource.Browse, 'browse')];
  readonly captureModeOptions = [
    option(CaptureMode.SingleDocument, 'singleDoc'),
    option(CaptureMode.MultipleDocuments, 'separateDocs'),
  ];
  readonly createAsOptions = [
    option(CreateAsOption.Published, 'published'),
    option(CreateAsOption.Draft, 'draft'),
  ];
  contentTypeList: ContentTypeItem[] = [];
  private readonly contentTypes = inject(ContentTypeService);
  private readonly dataStore = inject(DataStoreService);
  private readonly question = new ServerQuestion();
  private readonly uploadService = inject(CaptureUploadService);

  constructor() {
    // Field initialisers run before this body, so the injected services and the question are ready
    // here.
    this.fetchContentTypes();
  }

  fetchContentTypes(): void {
    // The list is replaced when the answer comes, not when this method returns. An answer of null
    // gives an empty list, and only the name and id of each type are kept.
    this.question
      .ask(this.contentTypes.getContentTypes())
      .subscribe(
        (types) => (this.contentTypeList = (types ?? []).map(({ Name, Id }) => ({ Name, Id }))),
      );
  }

  /** Offers what phones and tablets have. */
  setupMobileCaptureOptions(): void {
    this.captureFromOptions = [
      option(CaptureSource.PhotoGallery, 'photoGallery'),
      option(CaptureSource.Camera, 'camera'),
      option(CaptureSource.Browse, 'fileManager'),
    ];
    // The default source has to be one of the options just set; `Scan`, the usual default, isn't
    // among them.
    this.getCaptureLandingOptions(CaptureSource.PhotoGallery);
  }

  /** Takes up the remembered options, or else the defaults with the given source. */
  getCaptureLandingOptions(defaultSource = CaptureSource.Scan): void {
    // Files that have waited for another sign-in are still to become what was chosen before it.
    const unsent = this.uploadService.unsentCount ? this.uploadService.capture!.choice : undefined;
    // Each value falls back on its own. An unsent capture from the camera keeps `Camera` even if
    // `PhotoGallery` is the given default, and a remembered `false` stays, as `??` replaces only
    // null and undefined.
    const defaults: CaptureLandingOptions = {
      captureFromOption: unsent?.option ?? defaultSource,
      captureModeOption: unsent?.captureMode ?? CaptureMode.SingleDocument,
      selectedContentType:
        unsent?.contentType ??
        this.contentTypeList.find(({ Name }) => Name === AppConstants.TITLE_DEFAULT),
      createAsOption: unsent?.createAsOption ?? CreateAsOption.Published,
      showAutoView: unsent?.showAutoView ?? false,
      hasMetaData: unsent?.hasMetaData ?? false,
    };
    const stored = this.dataStore.peek<CaptureLandingOptions>(DataStoreKeys.CaptureLandingOptions);
    // One of the two objects is taken as a whole: a stored set isn't completed from the defaults,
    // not even where a value in it is undefined.
    Object.assign(this, stored ?? defaults);
  }

  /** Remembers the options until the session ends. */
  setCaptureLandingOptions(): void {
    // Picks out the six options, as the model itself also holds services and lists that don't
    // belong in the store.
    const options: CaptureLandingOptions = {
      captureFromOption: this.captureFromOption,
      captureModeOption: this.captureModeOption,
      selectedContentType: this.selectedContentType,
      createAsOption: this.createAsOption,
      showAutoView: this.showAutoView,
      hasMetaData: this.hasMetaData,
    };
    this.dataStore.updateItem(DataStoreKeys.CaptureLandingOptions, options);
  }
}
