import { inject } from '@angular/core';
import { userPreferences } from '@client/data/constants/user-preferences';
import { ViewerType } from '@client/data/enums/document-enums';
import { UserPreferenceService } from '@client/data/lookups/user-preference-service';
import { FileEndpoint } from '@client/data/server/file-endpoint';

/**
 * The picture of a document's first page, asked for before anything is known of the document but its
 * version: the page then comes with the document's data, not after it. Make it as a field.
 */
export class FirstPage {
  private versionId?: string;
  private picture?: HTMLImageElement;
  private readonly files = inject(FileEndpoint);
  private readonly preferences = inject(UserPreferenceService);

  /** Asks for it, unless the user has files shown before pages. */
  ask(versionId: string): void {
    const shownFirst = this.preferences
      .read(userPreferences.desiredView)
      .find((type) => type === ViewerType.Image || type === ViewerType.Native);
    if (shownFirst === ViewerType.Image) {
      this.versionId = versionId;
      this.picture = new Image();
      this.picture.src = this.files.pageImage(versionId, 1);
    }
  }

  /** Hands it over to the page that shows it, once. */
  take(versionId: string, truePageNumber: number): HTMLImageElement | undefined {
    if (truePageNumber !== 1 || versionId !== this.versionId) {
      return undefined;
    }
    const { picture } = this;
    this.picture = undefined;
    return picture;
  }

  /** Gives it up, also while it is on its way. */
  drop(): void {
    this.picture?.removeAttribute('src');
    this.picture = undefined;
  }
}
