import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { SafeResourceUrl } from '@angular/platform-browser';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, switchMap } from 'rxjs';
import { OxButton } from '@platform/components/button/button';
import { OxConnectivityService } from '@platform/session/rest/connectivity-service';
import { Utilities } from '@client/data/conversions/utilities';
import { DownloadService } from '@client/data/server/download-service';
import { ServerQuestion } from '@client/data/server/server-requests';
import { appStrings } from '@client/strings/app-strings';
import { Waiting } from '../waiting';
import { PdfView } from './pdf/pdf-view';
import type { PdfBaseScale } from './pdf/pdf-view';

const pdfType = 'application/pdf';
const textType = 'text/plain';

/** Shows a file of a document in place, or offers to save it when it can't be shown. */
@Component({
  selector: 'app-file-view',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxButton, PdfView, Waiting],
  templateUrl: './file-view.html',
  styleUrl: './file-view.scss',
})
export class FileView implements OnInit, OnDestroy {
  /** Makes an address of the file. It holds the session's token, so that only the request sees it. */
  readonly getAddress = input.required<() => string>();
  readonly fileName = input('');
  readonly mimeType = input<string>();
  /** Whether the answer tells the type, as that of a signed copy: a Word file comes as a PDF. */
  readonly isConverted = input(false);
  readonly baseScale = input<PdfBaseScale>('page-width');
  readonly zoom = input(1);
  readonly rotation = input(0);

  /** Tells the number of the page in view of a PDF. */
  readonly pageChange = output<number>();
  /** Tells how many pages a PDF has. */
  readonly documentLoad = output<number>();

  protected readonly strings = appStrings;
  /** The file with the type by which it is shown. */
  protected file?: Blob;
  protected display?: 'picture' | 'pdf' | 'frame';
  protected address = '';
  protected frameAddress?: SafeResourceUrl;
  /** Why the file isn't shown, in words for the user. */
  protected failure = '';
  protected isSaving = false;
  private isPdfReady = false;
  private readonly downloads = inject(DownloadService);
  private readonly loading = new ServerQuestion((message) => (this.failure = message));
  private readonly sanitizer = inject(DomSanitizer);

  constructor() {
    inject(OxConnectivityService)
      .serverMayBeBack.pipe(
        filter(() => !!this.failure),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.load());
  }

  ngOnInit(): void {
    if (this.isConverted() || Utilities.detectMimeTypes(this.mimeType())) {
      this.load();
    }
  }

  ngOnDestroy(): void {
    URL.revokeObjectURL(this.address);
  }

  /** The name of the file that came, which may have become a PDF. */
  protected get name(): string {
    const isPdf = this.file?.type.startsWith(pdfType);
    return isPdf ? this.fileName().replace(/(\.[^.]*)?$/, '.pdf') : this.fileName();
  }

  /** The library for PDFs, and the work that it has, can take longer than the answer. */
  protected get isWaiting(): boolean {
    return this.loading.isBusy || (this.display === 'pdf' && !this.isPdfReady);
  }

  /** Fetches the file, also after a failure. */
  protected load(): void {
    this.failure = '';
    this.loading
      .ask(
        this.downloads
          .getFile(this.getAddress()(), this.fileName(), this.mimeType() ?? '')
          .pipe(switchMap((file) => this.giveType(file))),
      )
      .subscribe((file) => this.show(file));
  }

  protected showPdf(pages: number): void {
    this.isPdfReady = true;
    this.documentLoad.emit(pages);
  }

  protected showUnreadable(): void {
    this.display = undefined;
    this.failure = appStrings.noPreview;
  }

  protected async downloadLink(): Promise<void> {
    const { downloads, file, name } = this;
    this.isSaving = true;
    await (file
      ? downloads.download(file, name, file.type)
      : downloads.downloadFromLink(this.getAddress()(), name, this.mimeType() ?? ''));
    this.isSaving = false;
  }

  /** Gives a file the type by which it is shown. */
  private giveType(answer: Blob): Promise<Blob> {
    const type = (this.isConverted() && answer.type) || this.mimeType();
    const file = answer.slice(0, answer.size, type);
    return type === textType ? withCharset(file) : Promise.resolve(file);
  }

  private show(file: Blob): void {
    const [type] = file.type.split(';');
    this.file = file;
    URL.revokeObjectURL(this.address);
    this.address = URL.createObjectURL(file);
    if (type === pdfType) {
      this.display = 'pdf';
    } else if (Utilities.isThisImage(type)) {
      this.display = 'picture';
    } else if (Utilities.detectMimeTypes(type)) {
      this.display = 'frame';
      this.frameAddress = this.sanitizer.bypassSecurityTrustResourceUrl(this.address);
    }
  }
}

/** Tells browsers which texts are UTF-8: they take them for an old code page otherwise. */
async function withCharset(file: Blob): Promise<Blob> {
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(await file.arrayBuffer());
    return file.slice(0, file.size, `${textType};charset=utf-8`);
  } catch {
    return file;
  }
}
