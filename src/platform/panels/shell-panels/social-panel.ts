/*
 * Composes an address from a base url, a token and a channel, and shows it in an iframe that fills
 * its container. The template calls getUrl whenever the panel is checked for changes and sends the
 * result through a pipe before it reaches src, so the address follows the model without further
 * calls.
 */
import { ChangeDetectionStrategy, Component, ViewEncapsulation } from '@angular/core';
import { menuBarStrings } from '@platform/core/strings/menu-bar-strings';
import { OxBasePanel } from '@platform/shell/side-bar/base-panel';
import type { OxBasePanelModel } from '@platform/shell/side-bar/base-panel';
import type { OxWidePanelModel } from '@platform/shell/side-bar/panel-models';
import { OxShellPanelContent } from '@platform/shell/side-bar/shell-panel-content';
import { OxShellPanelFooter } from '@platform/shell/side-bar/shell-panel-footer';
import { OxShellPanelHeader } from '@platform/shell/side-bar/shell-panel-header';
import { OxSafeUrlPipe } from '@platform/components/safe-url-pipe';

/** What the collaboration application is opened with. */
export interface OxCollaboratePanelModel extends OxWidePanelModel {
  /**
   * Needed in effect: without it getUrl returns an empty string, even when a token is given.
   */
  url?: string;
  tokenData?: { token: string; expiresInSecs: number };
  /**
   * Tested for truthiness, so 0 and an empty string count as no channel.
   */
  channelId?: number | string;
}

interface OxShellSocialPanelModel extends OxBasePanelModel {
  collaboratePanelModel: OxCollaboratePanelModel;
}

/** Frames the application by which users talk to each other. */
@Component({
  selector: 'ox-shell-social-panel',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [OxSafeUrlPipe, OxShellPanelContent, OxShellPanelFooter, OxShellPanelHeader],
  template: `
    <div
      #oxComponentTopElement
      class="ox-component-top-element ox-shell-panel ox-shell-social-panel"
    >
      <ox-shell-panel-header />
      <ox-shell-panel-content>
        <div id="oxSocialPanelIframe" class="iframe-container">
          <iframe [src]="getUrl() | oxSafeUrlPipe" [title]="strings.collaborate" allowfullscreen>
          </iframe>
        </div>
      </ox-shell-panel-content>
      <ox-shell-panel-footer />
    </div>
  `,
  styles: `
    .iframe-container {
      height: 100%;
      overflow: hidden;
    }

    .iframe-container iframe {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
})
export class OxShellSocialPanel extends OxBasePanel<OxShellSocialPanelModel> {
  protected readonly strings = menuBarStrings;

  override getDefaultModel(): Partial<OxShellSocialPanelModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxShellSocialPanel',
      configKey: 'ox-shell-social-panel',
      collaboratePanelModel: { panelWidth: '400px' },
      stayInDOM: true,
    };
  }

  /** The address with the token and the channel, which the application takes as they are. */
  getUrl(): string {
    const { url, tokenData, channelId } = this.model.collaboratePanelModel;
    if (!url) {
      return '';
    }
    // The channel has to come last, because its entry ends in a fragment and whatever followed the
    // # would no longer belong to the query.
    const values = [
      ...(tokenData ? [`token=${tokenData.token}&expiresIn=${tokenData.expiresInSecs}`] : []),
      ...(channelId ? [`channelid=${channelId}#/embedded/channels`] : []),
    ];
    // With token T, 3600 seconds and channel 42, a url without a query gains
    // ?token=T&expiresIn=3600&channelid=42#/embedded/channels; one that already ends in ?x=1 is
    // continued with & instead. Without values the url stays as it is.
    return values.length ? `${url}${url.includes('?') ? '&' : '?'}${values.join('&')}` : url;
  }
}
