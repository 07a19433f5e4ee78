import type { OxMessageStatus } from '@platform/core/enums/dialog-enums';
import type {
  OxSlidingPanelButton,
  OxSlidingPanelModel,
} from '@platform/shell/slide-outs/sliding-panel-model';

/** The model of a panel that asks or tells something; the panel decides what the body holds. */
export class GenericDialogViewModel<Body = unknown> implements OxSlidingPanelModel {
  title?: string;
  status?: OxMessageStatus;
  hideClose?: boolean;
  buttons?: OxSlidingPanelButton[];
  dialogBody?: Body;
  dialogEvent?: unknown;
  data?: unknown;

  constructor(options: Partial<GenericDialogViewModel<Body>> = {}) {
    Object.assign(this, options);
  }

  onOkHandler: (data?: unknown) => void = () => undefined;
  onCancelHandler: (data?: unknown) => void = () => undefined;
  onNoHandler: (data?: unknown) => void = () => undefined;
}
