import type { OxSlidingPanelModel } from '../slide-outs/sliding-panel-model';

/** Every text may be a string id. Messages are plain text; their line breaks are kept. */
export interface OxMessagePanelModel extends OxSlidingPanelModel {
  message?: string;
  /** Puts the message and this text on two tabs. */
  detailsMessage?: string;
  summaryTabTitle?: string;
  detailsTabTitle?: string;
  /** Told when the panel is gone. */
  onGone?(): void;
}
