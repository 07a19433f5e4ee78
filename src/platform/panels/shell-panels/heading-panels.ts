/*
 * Renders four side panels that consist of a header with a heading, a content area given no
 * content and a footer. The template is shared, and each concrete class feeds it two things: the
 * title field for the heading and the configKey of its default model, which becomes a CSS class on
 * the top element.
 */
import { ChangeDetectionStrategy, Component, Directive, ViewEncapsulation } from '@angular/core';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';

const imports = [OxShellPanelContent, OxShellPanelFooter, OxShellPanelHeader];
/**
 * The class binding adds to the static classes instead of replacing them: with the defaults of the
 * charts panel the element carries ox-component-top-element, ox-shell-panel and
 * ox-shell-charts-panel.
 */
const template = `
  <div #oxComponentTopElement class="ox-component-top-element ox-shell-panel" [class]="model.configKey">
    <ox-shell-panel-header>
      <h1 class="ox-shell-panel-title">{{ title }}</h1>
    </ox-shell-panel-header>
    <ox-shell-panel-content />
    <ox-shell-panel-footer />
  </div>
`;

/** A panel that shows only what it is called, for applications that have no other in its place. */
@Directive()
abstract class OxHeadingPanel extends OxBasePanel {
  /**
   * Abstract so that a new concrete panel cannot compile without the text that the shared template
   * puts into its h1.
   */
  protected abstract readonly title: string;
}

@Component({
  selector: 'ox-shell-videos-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellVideosPanel extends OxHeadingPanel {
  protected readonly title = menuBarStrings.videos;

  override getDefaultModel(): Partial<OxBasePanelModel> {
    const configKey = 'ox-shell-videos-panel';
    // The base defaults are spread first; placed last, they could overwrite the objectName and
    // configKey given here.
    return { ...super.getDefaultModel(), objectName: 'OxShellVideosPanel', configKey };
  }
}

@Component({
  selector: 'ox-shell-charts-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellChartsPanel extends OxHeadingPanel {
  protected readonly title = menuBarStrings.charts;

  override getDefaultModel(): Partial<OxBasePanelModel> {
    // Changing this value also changes the class name in the template, so style rules for the
    // panel have to follow.
    const configKey = 'ox-shell-charts-panel';
    return { ...super.getDefaultModel(), objectName: 'OxShellChartsPanel', configKey };
  }
}

@Component({
  selector: 'ox-shell-monitor-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellMonitorPanel extends OxHeadingPanel {
  protected readonly title = menuBarStrings.monitor;

  override getDefaultModel(): Partial<OxBasePanelModel> {
    const configKey = 'ox-shell-monitor-panel';
    return { ...super.getDefaultModel(), objectName: 'OxShellMonitorPanel', configKey };
  }
}

@Component({
  selector: 'ox-shell-notes-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports,
  template,
})
export class OxShellNotesPanel extends OxHeadingPanel {
  protected readonly title = menuBarStrings.notes;

  override getDefaultModel(): Partial<OxBasePanelModel> {
    const configKey = 'ox-shell-notes-panel';
    return { ...super.getDefaultModel(), objectName: 'OxShellNotesPanel', configKey };
  }
}
