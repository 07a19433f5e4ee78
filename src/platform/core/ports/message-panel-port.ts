import { InjectionToken, inject } from '@angular/core';
import { OxDialogService } from '../dialogs/dialog-service';
import type { OxMessageStatus } from '../enums/dialog-enums';

export interface OxMessagePanelButton {
  id: string;
  labelText: string;
  oxOnClick: () => void;
}

/** A message that stays until one of its buttons is pressed. */
export interface OxMessagePanelMessage {
  status: OxMessageStatus;
  message: string;
  /** In pixels. */
  width: number;
  buttons: OxMessagePanelButton[];
  /** Whether the panel stays when another screen opens. */
  survives?: boolean;
  /** Told when the panel is gone, be it with its screen or because a button closed it. */
  onGone?: () => void;
}

export interface OxMessagePanelPort {
  /** Pushes the panel on top of the open ones; the function returned closes it alone. */
  open(message: OxMessagePanelMessage): () => void;
}

/** Shows the message as a dialog; the function returned closes it. */
export function openMessageDialog(
  dialogService: OxDialogService,
  { message, width, buttons, survives, onGone }: OxMessagePanelMessage,
): () => void {
  const dialog = dialogService.custom({
    message,
    width,
    buttons,
    survives,
    closeButton: false,
    preventClose: true,
  });
  void dialog?.promise.then(({ action }) => {
    buttons.find(({ id }) => id === action.id)?.oxOnClick();
    onGone?.();
  });
  return () => dialog?.close();
}

/** The shell's message panel; without a shell a dialog takes its place. */
export const OX_MESSAGE_PANEL_PORT = new InjectionToken<OxMessagePanelPort>('OxMessagePanelPort', {
  providedIn: 'root',
  factory: () => {
    const dialogService = inject(OxDialogService);
    return { open: (message) => openMessageDialog(dialogService, message) };
  },
});
