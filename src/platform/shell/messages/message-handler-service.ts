/*
 * Turns any value into a complete message model and sends it to one of five outlets: a slide-out
 * panel, a browser alert, a dialog, a toast or the log. Missing or unknown types and levels are
 * filled in from the content, so an exception becomes an error dialog and anything else an
 * informational log entry. Four outlets work at once and return the model; the slide-out waits for
 * a subscriber, offers the panel to other handlers by an activity, and opens it through the port
 * only if none answers. The helpers below the class are pure conversions from the model to what
 * each outlet takes.
 */
import { Inject, Injectable } from '@angular/core';
import { Observable, defer, delay, from, map, of, switchMap } from 'rxjs';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import type { OxDialogOptions } from '@platform/core/dialogs/dialog-model';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxButtonStyle } from '@platform/core/enums/control-enums';
import { OxMessageStatus, OxToastType } from '@platform/core/enums/dialog-enums';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { escapeHtml } from '@platform/core/escape-html';
import { OxLogService } from '@platform/core/log/log-service';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import type {
  OxMessagePanelButton,
  OxMessagePanelPort,
} from '@platform/core/ports/message-panel-port';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import type { OxToastPort, OxToastRequest } from '@platform/core/ports/toast-port';
import { ToastDefaults } from '../toasts/toast-defaults';
import type { OxMessagePanelModel } from './message-panel-model';
import { messageStrings } from './message-strings';
import {
  getEmbeddedMessage,
  getExceptionDetails,
  getExceptionName,
  getMessageText,
  isExceptionMessage,
} from './message-text';
import {
  OxMessageButtonResult,
  OxMessageButtons,
  OxMessageLevel,
  OxMessageType,
} from './message-types';
import type { OxMessage, OxMessageModel } from './message-types';

/**
 * One object has to serve both the activity, which passes on the panel model, and the port that
 * opens it, hence the intersection.
 */
type MessagePanel = OxMessagePanelModel & Parameters<OxMessagePanelPort['open']>[0];

const panelWidth = 500;
/** How long a grid needs to put its editor away, in milliseconds. */
const gridDelay = 500;

/**
 * Being a Record over the levels, this fails to compile when a new level has no entry. A question
 * shares the look of an information.
 */
const toastTypes: Record<OxMessageLevel, OxToastType> = {
  [OxMessageLevel.info]: OxToastType.Info,
  [OxMessageLevel.question]: OxToastType.Info,
  [OxMessageLevel.warning]: OxToastType.Warning,
  [OxMessageLevel.error]: OxToastType.Error,
};

/**
 * Unlike the toasts, a panel has a status of its own for a question.
 */
const statuses: Record<OxMessageLevel, OxMessageStatus> = {
  [OxMessageLevel.info]: OxMessageStatus.Info,
  [OxMessageLevel.question]: OxMessageStatus.Question,
  [OxMessageLevel.warning]: OxMessageStatus.Warning,
  [OxMessageLevel.error]: OxMessageStatus.Error,
};

/**
 * Short names for use as values and as computed keys in the tables and handlers below.
 */
const { Ok, Cancel, Yes, No } = OxMessageButtonResult;

/** The buttons of each set, the one that agrees first. */
const buttonSets: Record<OxMessageButtons, OxMessageButtonResult[]> = {
  [OxMessageButtons.ok]: [Ok],
  [OxMessageButtons.okCancel]: [Ok, Cancel],
  [OxMessageButtons.yesNo]: [Yes, No],
  [OxMessageButtons.yesNoCancel]: [Yes, No, Cancel],
};

/**
 * Leads from a result to the key of its text in messageStrings. The const assertion keeps the keys
 * literal, so a key without a text is a type error.
 */
const buttonLabels = { [Ok]: 'ok', [Cancel]: 'cancel', [Yes]: 'yes', [No]: 'no' } as const;

/** Takes any message for the user or the log and presents it in the way that suits it. */
@Injectable({ providedIn: 'root' })
export class OxMessageHandlerService extends OxServiceBase {
  constructor(
    sharedService: OxSharedService,
    private readonly activities: OxGenericActivityService,
    private readonly dialogs: OxDialogService,
    private readonly log: OxLogService,
    @Inject(OX_TOAST_PORT) private readonly toasts: OxToastPort,
    @Inject(OX_MESSAGE_PANEL_PORT) private readonly messagePanels: OxMessagePanelPort,
  ) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxMessageHandlerService', configKey: 'ox-message-handler' };
  }

  /** Offers itself to those who can't know the service. */
  override onInitialize(): void {
    const { HandleMessage } = OxGenericActivityId;
    // From here on, whoever performs the HandleMessage activity reaches handleMessage without
    // importing this service.
    this.activities.registerHandler(
      OxActivityPhase.onActivity,
      (message: unknown) => this.handleMessage(message),
      HandleMessage,
      HandleMessage,
    );
    super.onInitialize();
  }

  /**
   * Presents a message, or any other value, and delivers it as it was shown. A slide-out message is
   * shown on subscription and delivered with the button that was pressed.
   */
  handleMessage(value: unknown): Observable<OxMessageModel> {
    // Type and level are settled here once, so the code behind can rely on both being set.
    const model = modelOf(value);
    switch (model.type) {
      case OxMessageType.Slideout:
        // The only case that returns early, since its result is known only after the user has
        // answered. The others have already presented the message when they reach the end, whether
        // or not anyone subscribes.
        return this.slideoutMessage(model);
      case OxMessageType.Alert:
        window.alert(getMessageText(model.message));
        break;
      case OxMessageType.Dialog:
        this.dialogMessage(model);
        break;
      case OxMessageType.Toast:
        this.toasts.show(toastRequest(model));
        break;
      case OxMessageType.Log:
        this.logMessage(model);
        break;
    }
    return of(model);
  }

  /** Asks whether a file may be replaced; delivers the value on a yes, else null. */
  confirmOverwriteFile<T>(value: T): Observable<T | null> {
    // Deferred, so the question appears on subscription, and anew for each subscriber.
    return defer(() => {
      const { fileExists, replace } = messageStrings;
      const question = this.dialogs.confirm({ message: fileExists, description: replace });
      // Only the action with the id default counts as a yes; another action, or a confirm that
      // returns nothing to wait for, gives null.
      return question
        ? from(question.promise).pipe(map(({ action }) => (action.id === 'default' ? value : null)))
        : of(null);
    });
  }

  private dialogMessage(model: OxMessageModel): void {
    const options = dialogOptions(model);
    switch (model.level) {
      case OxMessageLevel.info:
        this.dialogs.info(options);
        break;
      case OxMessageLevel.warning:
        this.dialogs.warning(options);
        break;
      case OxMessageLevel.error:
        this.dialogs.error(options);
        break;
    }
  }

  private logMessage(model: OxMessageModel): void {
    const text = getMessageText(model.message);
    switch (model.level) {
      case OxMessageLevel.info:
        this.log.info(text);
        break;
      case OxMessageLevel.warning:
        this.log.warn(text);
        break;
      case OxMessageLevel.error:
        this.log.error(text);
        break;
    }
  }

  private slideoutMessage(model: OxMessageModel): Observable<OxMessageModel> {
    // A fresh panel for each subscription, because openPanel writes its handlers into it and they
    // belong to one observer.
    const ask = defer(() => {
      const panel = messagePanel(model);
      // Others may show the panel in their own way. If the first answer has a result, the message
      // model in it is delivered as it is; otherwise the panel is opened here.
      return this.activities
        .performActivity(
          { panelModel: panel, messageActivityModel: model },
          OxActivityPhase.onActivity,
          OxGenericActivityId.ShowSlidingMessagePanel,
        )
        .pipe(
          switchMap(([answer]) =>
            answer?.result
              ? of(answer.result.messageActivityModel as OxMessageModel)
              : this.openPanel(panel, model),
          ),
        );
    });
    // A message from within a grid is held back for gridDelay, 500 ms, so that the editor is away
    // before the panel comes; others are asked at once.
    return model.context?.data?.isEmbeddedOnGrid
      ? of(undefined).pipe(
          delay(gridDelay),
          switchMap(() => ask),
        )
      : ask;
  }

  private openPanel(panel: MessagePanel, model: OxMessageModel): Observable<OxMessageModel> {
    return new Observable((observer) => {
      // Lets only the first answer through. It is cleared before close() runs, because closing may
      // itself report the panel as gone, which calls finish again with Cancel.
      let isOpen = true;
      const finish = (result: OxMessageButtonResult) => {
        if (isOpen) {
          isOpen = false;
          close();
          observer.next({ ...model, result });
          observer.complete();
        }
      };
      // Ok and Yes both arrive here, so this handler takes the result it is given; the other two
      // ignore their argument and name their own.
      panel.onOkHandler = finish;
      panel.onCancelHandler = () => finish(Cancel);
      panel.onNoHandler = () => finish(No);
      // A question that nobody can answer any more has an answer all the same.
      panel.onGone = panel.onCancelHandler;
      // The handlers must be in place before the panel opens, and none may run before open has
      // returned, since close has no value until then.
      const close = this.messagePanels.open(panel);
    });
  }
}

/** The message with the defaults that suit its content. */
function modelOf(value: unknown): OxMessageModel {
  // A text, a number or null has no fields to read; the empty record makes each of them undefined
  // and so leads to the defaults.
  const given = (typeof value === 'object' && value !== null ? value : {}) as OxMessage;
  // Looks inside a record too, so an exception counts whether it comes bare or as the message of a
  // record.
  const isException = isExceptionMessage(getEmbeddedMessage(value));
  const { title, buttons, context, detailsMessage, detailsTabTitle, summaryTabTitle } = given;
  // The text Saved becomes a log entry of level info. A bare exception stays whole, as its own
  // message field would otherwise replace it; a record without a message becomes the message
  // itself.
  return {
    type:
      memberOf(OxMessageType, given.type) ??
      (isException ? OxMessageType.Dialog : OxMessageType.Log),
    level:
      memberOf(OxMessageLevel, given.level) ??
      (isException ? OxMessageLevel.error : OxMessageLevel.info),
    message: isExceptionMessage(value) ? value : (given.message ?? value),
    title,
    buttons,
    context,
    detailsMessage,
    detailsTabTitle,
    summaryTabTitle,
  };
}

/** The member that a text names, in any case and with or without the name of the enumeration. */
function memberOf<T extends string>(members: Record<string, T>, name: unknown): T | undefined {
  // Cuts up to the first point and ignores case: OxMessageType.Toast becomes toast, which matches
  // the member toast. Null and undefined become an empty text.
  const wanted = String(name ?? '')
    .replace(/^[^.]*\./, '')
    .toLowerCase();
  // Compares with the values of the enumeration, not its keys; undefined tells the caller to use
  // its default.
  return Object.values(members).find((member) => member.toLowerCase() === wanted);
}

function dialogOptions({ message }: OxMessageModel): string | OxDialogOptions {
  const embedded = getEmbeddedMessage(message);
  if (isExceptionMessage(embedded)) {
    const details = getExceptionDetails(embedded);
    if (details) {
      // The first detail surely exists here, since getExceptionDetails returns a text only when it
      // does.
      const description = embedded.response.error.ErrorDetails![0].Message;
      return { title: getExceptionName(embedded), message: description, details };
    }
  }
  const text = getMessageText(message);
  // Blank lines are dropped before the first line is taken as title: Title, blank, One: 1, Two
  // gives the title Title and the message of the last two lines.
  const [title, ...rest] = text.split(/\r?\n/).filter((line) => line.trim());
  // With a single line there is nothing to put under a title, so the plain text is passed on. An
  // exception without details ends here as well, as name and message on one line.
  return rest.length ? { title, message: rest.join('\n') } : text;
}

function toastRequest({ message, level }: OxMessageModel): OxToastRequest {
  const text = getMessageText(message);
  // Splits at the first line break and skips the white space after it: A, blank, B, C gives the
  // title A and the rest B, C. Without a line break nothing matches, so the title is empty and the
  // whole text is the rest.
  const [, title = '', rest = text] = /^(.*)\r?\n\s*([^]*)$/.exec(text) ?? [];
  // Escaping comes before the line breaks are turned into tags; the other way round the br tags
  // would be escaped too and shown as text.
  return {
    message: `<p>${escapeHtml(rest).replace(/\r?\n/g, '<br />')}</p>`,
    title,
    toastType: toastTypes[level],
    toastConfig: new ToastDefaults(),
  };
}

function messagePanel(model: OxMessageModel): MessagePanel {
  const { title, detailsMessage, detailsTabTitle, summaryTabTitle } = model;
  // Built with an empty list of buttons first, because each button needs the finished object to
  // refer to.
  const panel: MessagePanel = {
    status: statuses[model.level],
    message: getMessageText(model.message),
    width: panelWidth,
    title,
    detailsMessage,
    detailsTabTitle,
    summaryTabTitle,
    hideClose: true,
    collapseOnOutsideClick: () => false,
    buttons: [],
  };
  // A missing or unknown set gives the single Ok button. For yesNo the results are Yes and No, and
  // the first of them, Yes, becomes the primary button.
  const results = buttonSets[memberOf(OxMessageButtons, model.buttons) ?? OxMessageButtons.ok];
  panel.buttons = results.map((result, index) => panelButton(panel, result, index === 0));
  return panel;
}

function panelButton(
  panel: MessagePanel,
  result: OxMessageButtonResult,
  isPrimary: boolean,
): OxMessagePanelButton & { style: OxButtonStyle } {
  const press = () => {
    // The handlers are looked up at the press, not when the button is made, since openPanel sets
    // them later. Ok and Yes have no entry here and go to onOkHandler, as do Cancel and No when
    // their own handler is not set.
    const handler = { [Cancel]: panel.onCancelHandler, [No]: panel.onNoHandler }[result as string];
    (handler ?? panel.onOkHandler)?.(result);
  };
  return {
    id: `messagePanelButton-${result}`,
    labelText: messageStrings[buttonLabels[result]],
    style: isPrimary ? OxButtonStyle.Primary : OxButtonStyle.Secondary,
    oxOnClick: press,
  };
}
