/** What the toolbar of a signed copy chooses, and what the PDF reports. */
export class ESignatureViewModel {
  /** Steps of the zoom in percent. */
  readonly zoomLevels = [50, 65, 80, 90, 100, 105, 110, 125, 150, 175, 200, 300, 500, 800];
  /** In percent. */
  zoomDisplay = 100;
  /** In degrees, growing with each turn. */
  rotation = 0;
  currentPage = 1;
  /** Missing until a PDF has come; nothing else can be zoomed and turned. */
  totalPages?: number;

  /** Factor on the size at which the whole page is in sight. */
  get zoom(): number {
    return this.zoomDisplay / 100;
  }

  get canZoomIn(): boolean {
    return !!this.totalPages && this.zoomDisplay < this.zoomLevels.at(-1)!;
  }

  get canZoomOut(): boolean {
    return !!this.totalPages && this.zoomDisplay > this.zoomLevels[0];
  }

  zoomIn(): void {
    this.zoomDisplay =
      this.zoomLevels.find((level) => level > this.zoomDisplay) ?? this.zoomDisplay;
  }

  zoomOut(): void {
    this.zoomDisplay =
      this.zoomLevels.findLast((level) => level < this.zoomDisplay) ?? this.zoomDisplay;
  }

  rotateDoc(): void {
    this.rotation += 90;
  }
}
