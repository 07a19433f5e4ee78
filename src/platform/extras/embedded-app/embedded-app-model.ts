import type { Observable } from 'rxjs';
import type { OxBindableModel } from '@platform/components/base/bindable-component';
import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import type { OxCapability } from '@platform/extras/extensions/capability';

/** An action of a widget, offered in the header of its card. */
export interface OxEmbeddedAppAction {
  id: string;
  caption?: string;
  description?: string;
  iconClass?: string;
  imagePath?: string;
}

/** A widget as its registry knows it. What it gives goes before the model of the card. */
export interface OxEmbeddedAppWidget {
  /** The widget's id in the widget registry. */
  id?: string;
  url?: string;
  /** The page on which the widget is set up. */
  setupUrl?: string;
  showReload?: boolean;
  customActions?: OxEmbeddedAppAction[];
  /** Shown in design mode. */
  iconClass?: string;
  capabilities?: OxCapability[];
  /** The other fields fill the address. */
  model?: {
    labelText?: string;
    offlineIconClass?: string;
    /** Whether the page for the setup is shown. */
    inSetupMode?: boolean;
    [field: string]: unknown;
  };
}

export interface OxEmbeddedAppModel extends OxBindableModel {
  embeddedAppWidget?: OxEmbeddedAppWidget;
  /** One without "http" is found below the session's server. */
  url?: string;
  showReload?: boolean;
  customActions?: OxEmbeddedAppAction[];
  offlineIconClass?: string;
  capabilities?: OxCapability[];
  /** Delivers the address to show for the given one. */
  resolveUrlHandler?: (url: string) => Observable<string | undefined>;
  widgetWidth?: number | string;
  widgetHeight?: number | string;
  /** A picture for design mode, in the folder "assets/img". */
  imagePath?: string;
  iconClass?: string;
  oxOnClickAction?: OxComponentEventHandler;
  /** Set to true, has the address resolved anew. */
  invalidated?: boolean;
}
