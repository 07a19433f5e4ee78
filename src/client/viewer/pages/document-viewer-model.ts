import { userPreferences } from '@client/data/constants/user-preferences';
import { ImageState, ViewerType } from '@client/data/enums/document-enums';
import type { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import type { UserService } from '@client/data/proxies/user-service';
import type { ContentItem, Page } from '@client/data/records/document-records';
import type { ViewerDataModel } from '@client/data/viewer-data-model';

/** What stands at a position of a document. */
export interface FindPageResult {
  /** The file's place among those of the document, from 0. */
  idx: number;
  ci: ContentItem;
  /** Missing for a file that has no pages. */
  pdto?: Page;
}

/** How one document is shown, and what stands at its positions. */
export class DocumentViewerModel {
  /** The user's order of views, the preferred one first. */
  desiredViewerTypes: readonly ViewerType[];
  /** The view in use; missing until it is asked for. */
  desiredViewerType?: ViewerType;

  constructor(
    private readonly data: ViewerDataModel,
    private readonly preferences: UserPreferenceService,
    private readonly userService: UserService,
  ) {
    this.desiredViewerTypes = this.getViewerPreference();
  }

  getViewerPreference(): readonly ViewerType[] {
    return this.preferences.read(userPreferences.desiredView);
  }

  /** The first view of the user's order that the document has. */
  getSelectedViewerType(): ViewerType {
    if (this.data.isPackageGetPackage()) {
      return ViewerType.Package;
    }
    let type = this.desiredViewerType ?? this.desiredViewerTypes[0];
    if (type === ViewerType.ESignature && !this.data.isSignedDocument()) {
      type = this.desiredViewerTypes[1] ?? ViewerType.Image;
    }
    return (this.desiredViewerType = type);
  }

  /**
   * Changes the view and the user's order: the new view comes first. One that is chosen again goes to
   * the end.
   */
  toggleViewer(type: ViewerType): void {
    const isSame = this.desiredViewerType === type;
    const stored = this.getViewerPreference();
    const others = stored.filter((entry) => entry !== type);
    this.desiredViewerType = type;
    this.data.viewerType = type;
    if (others.length < stored.length) {
      const order = isSame ? [...others, type] : [type, ...others];
      const entry = this.preferences.entryOf(userPreferences.desiredView, order);
      this.preferences.setUserPreferenceLocal(entry.Key, entry.Value);
      this.userService.setPreferences([entry]).subscribe();
    }
  }

  /** Whether the server has drawn the pages of a file. */
  isRendered({ ImageState: state }: ContentItem): boolean {
    return state === ImageState.Imaged || state === ImageState.PendingRerender;
  }

  /** What stands at a position, from 1: a page of the only file, or else one of several files. */
  findPage(position: number): FindPageResult | undefined {
    const { ContentItems: items, Pages: pages } = this.data.DocumentPackage;
    if (items.length === 1 && pages.length) {
      const pdto = pages[position - 1];
      return pdto && { idx: 0, ci: items[0], pdto };
    }
    const idx = position - 1;
    const ci = items[idx];
    return ci && { idx, ci, pdto: this.data.getPagesPerContentItem(ci).at(-1) };
  }

  /**
   * The name under which a file is saved: the document's title, with the extension of the file. After an
   * upload, the title is the file's name and has it already.
   */
  fileNameOf({ FileName }: ContentItem): string {
    const title = this.data.DocumentPackage.Version.Title ?? '';
    const extension = /\.[^.]*$/.exec(FileName ?? '')?.[0] ?? '';
    return title.toLowerCase().endsWith(extension.toLowerCase()) ? title : title + extension;
  }

  /** The first envelope that holds a signed copy; others still wait for signatures. */
  signedEnvelopeId(): string | undefined {
    return this.data.getSigPackages().find(({ ContentItems }) => ContentItems.length)?.Id;
  }
}
