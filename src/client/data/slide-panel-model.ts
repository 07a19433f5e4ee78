import type { OxComponentEventHandler } from '@platform/components/base/component-model';
import type {
  OxSlidingPanelButton,
  OxSlidingPanelModel,
} from '@platform/shell/slide-outs/sliding-panel-model';

/** The model with which a screen pushes a panel on the shell's stack. */
export class SlidePanelModel implements OxSlidingPanelModel {
  title?: string;
  buttons: OxSlidingPanelButton[] = [];
  hideClose = true;
  showTitle = true;
  /** What the panel works on. */
  data?: unknown;
  oxOnClose?: OxComponentEventHandler;
  onOkHandler?: (data?: unknown) => void;
  onCancelHandler?: (data?: unknown) => void;
  collapseOnOutsideClick?: (model: OxSlidingPanelModel) => boolean;

  constructor(options: Partial<SlidePanelModel> = {}) {
    Object.assign(this, options);
  }
}
