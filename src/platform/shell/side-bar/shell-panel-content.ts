import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, ViewChild, inject } from '@angular/core';
import type { TemplateRef } from '@angular/core';
import { OxBaseComponent } from '@platform/components/base/base-component';
import type { OxComponentModel } from '@platform/components/base/component-model';
import { getLayoutValue } from '@platform/components/base/layout-value';
import { OxFeatureDetectionService } from '@platform/core/features/feature-detection-service';

/** A second content area beside the usual one; the panel and its parts share the record. */
export interface OxPanelExtensionModel {
  /** Whether the area is open. */
  extended?: boolean;
  extensionTemplate?: TemplateRef<unknown>;
  /** Reaches the template as `context`. */
  extensionContext?: unknown;
  /** What the area adds to the side bar's width, in pixels. */
  extensionWidth?: number;
}

/** The model of the content and of the footer of a panel. */
export interface OxPanelPartModel extends OxComponentModel {
  extensionModel?: OxPanelExtensionModel;
  activeWidth?: number | string;
}

/** The scrolling middle of a panel, with the panel's extension beside it. */
@Component({
  selector: 'ox-shell-panel-content',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [NgTemplateOutlet],
  template: `
    <div class="ox-shell-panel-default-content"><ng-content /></div>
    @if (model.extensionModel?.extended) {
      <div
        #extension
        class="ox-shell-panel-extension-content"
        [style.width]="layoutValue(model.extensionModel?.extensionWidth)"
      >
        <ng-container
          [ngTemplateOutlet]="model.extensionModel?.extensionTemplate ?? null"
          [ngTemplateOutletContext]="{ context: model.extensionModel?.extensionContext }"
        />
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      width: 100%;
      min-width: min(var(--ox-panel-active-width), 100%);
      min-height: 0;
    }

    .ox-shell-panel-default-content {
      flex: 1;
      min-width: 0;
      overflow: auto;
      overscroll-behavior: contain;
    }

    .ox-shell-panel-extension-content {
      flex: none;
      max-width: 100%;
      overflow: auto;
      border-inline-start: 1px solid var(--ox-color-border);
    }
  `,
  host: {
    '[class.ox-shell-panel-extended]': 'model.extensionModel?.extended',
    '[class.ox-shell-panel-content-mobile]': 'isMobile',
    '[style.--ox-panel-active-width]': 'layoutValue(model.activeWidth)',
  },
})
export class OxShellPanelContent extends OxBaseComponent<OxPanelPartModel> {
  protected readonly isMobile = inject(OxFeatureDetectionService).browserIsMobile();
  protected readonly layoutValue = getLayoutValue;

  /** The second content area, while it is open. */
  @ViewChild('extension') readonly extensionElement?: ElementRef<HTMLElement>;

  override getDefaultModel(): OxPanelPartModel {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellPanelContent',
      configKey: 'ox-shell-panel-content',
    };
  }
}
