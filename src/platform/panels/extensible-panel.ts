import { Directive, TemplateRef, ViewChild, inject } from '@angular/core';
import { filter } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { OxEvents } from '@platform/core/events';
import { sideBarWidth } from '@platform/core/constants';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import type { OxSidebarModel } from '@platform/shell/side-bar/sidebar-model';
import { OxSidebarService } from '@platform/shell/side-bar/sidebar-service';

/**
 * Base of panels with a second area that a button opens. It stands beside the first one, for which the
 * side bar becomes wider; on phones it stands below.
 */
@Directive({ host: { class: 'ox-extensible-panel' } })
export abstract class OxExtensiblePanel<
  TModel extends OxBasePanelModel = OxBasePanelModel,
> extends OxBasePanel<TModel> {
  readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  private readonly sidebarService = inject(OxSidebarService);
  /** The side bar may show another panel by the time that this one gives the width back. */
  private readonly ownSidebar = this.panelHost?.model;

  /** What the area shows, unless the owner has put something else there. */
  @ViewChild('extension', { static: true }) private readonly template!: TemplateRef<unknown>;

  override ngOnInit(): void {
    super.ngOnInit();
    // The styles make the footer as wide as the content above it.
    this.footer!.model.activeWidth = undefined;
    this.subs.sink = this.oxComponentShared.oxEvents
      .on<OxSidebarModel | undefined>(OxEvents.SidebarClosed)
      .pipe(filter((closed) => !closed?.componentRef || closed.componentRef.instance === this))
      .subscribe(() => this.hideExtension());
  }

  protected override shareExtension(): void {
    const extensionModel = (this.model.extensionModel ??= {});
    extensionModel.extensionTemplate ??= this.template;
    extensionModel.extensionWidth ??= sideBarWidth;
    super.shareExtension();
  }

  /** Another panel may take this one's place while the side bar stays open. */
  override deactivate(): void {
    this.hideExtension();
    super.deactivate();
  }

  /** Whether a press is the second one of a double click, which is no press of its own. */
  protected isRepeated({ event }: OxComponentEventArgs): boolean {
    return (event as MouseEvent).detail > 1;
  }

  protected toggleExtension(): void {
    if (this.model.extensionModel?.extended) {
      this.hideExtension();
    } else {
      this.showExtension();
    }
  }

  protected showExtension(): void {
    const { extensionModel, objectName = '' } = this.model;
    const { ownSidebar, sidebarService } = this;
    extensionModel!.extended = true;
    if (this.isMobile) {
      // It is drawn by then.
      setTimeout(() => this.content!.extensionElement?.nativeElement.scrollIntoView());
    } else if (ownSidebar) {
      const width = this.elementReference.nativeElement.offsetWidth;
      const added = sidebarService.getWidth(objectName, true) ?? extensionModel!.extensionWidth;
      sidebarService.saveWidth(objectName, width);
      ownSidebar.width = width + parseInt(String(added), 10);
    }
  }

  protected hideExtension(): void {
    const { extensionModel, objectName = '' } = this.model;
    if (!extensionModel?.extended) {
      return;
    }
    extensionModel.extended = false;
    if (this.ownSidebar && !this.isMobile) {
      this.ownSidebar.width = this.sidebarService.getWidth(objectName) ?? sideBarWidth;
    }
  }
}
