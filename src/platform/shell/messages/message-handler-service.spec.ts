/*
 * Checks the message handler through its public entry, handleMessage, and through the activity
 * that leads to it. The toast and panel ports are replaced by fakes, and the log and dialog
 * services are spied on, so each test sees what would have been presented. The fake panel port
 * also hands the test the panel it was given, which lets the test press buttons and report the
 * panel as gone, as a user would cause it.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxDialogService } from '@platform/core/dialogs/dialog-service';
import { OxLogService } from '@platform/core/log/log-service';
import { OX_MESSAGE_PANEL_PORT } from '@platform/core/ports/message-panel-port';
import type { OxMessagePanelMessage } from '@platform/core/ports/message-panel-port';
import { OX_TOAST_PORT } from '@platform/core/ports/toast-port';
import { OxMessageHandlerService } from './message-handler-service';
import { offerMessageHandler } from './offer-message-handler';

/**
 * The angle brackets tell escaped output from raw output: a dialog gets them as they are, a toast
 * gets them as entities.
 */
const details = { Message: 'No <order>', Program: 'P', Method: 'M', Table: 'T', Field: 'F' };
/**
 * A non-empty ErrorMessage is what makes this an exception. Its text, Gone, turns up in none of
 * the expectations, because the details take precedence over it.
 */
const exception = {
  response: { error: { ErrorType: 'App.NotFound', ErrorMessage: 'Gone', ErrorDetails: [details] } },
};

describe('OxMessageHandlerService', () => {
  const toasts = { show: vi.fn() };
  const panels: OxMessagePanelMessage[] = [];
  const closePanel = vi.fn();
  let service: OxMessageHandlerService;

  beforeEach(() => {
    // The array is shared by the tests and captured by the fake port, so it is emptied in place
    // and not replaced.
    panels.length = 0;
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        { provide: OX_TOAST_PORT, useValue: toasts },
        {
          provide: OX_MESSAGE_PANEL_PORT,
          useValue: {
            open: (panel: OxMessagePanelMessage) => {
              panels.push(panel);
              // Stands for the function that closes the panel, which the service must call once it
              // has an answer.
              return closePanel;
            },
          },
        },
      ],
    });
    service = TestBed.inject(OxMessageHandlerService);
  });

  it('writes a bare text to the log', () => {
    const info = vi.spyOn(TestBed.inject(OxLogService), 'info').mockReturnValue();
    service.handleMessage('Saved');
    expect(info).toHaveBeenCalledWith('Saved');
  });

  it.each([
    [
      'an exception',
      { message: exception },
      {
        title: 'App.NotFound',
        message: 'No <order>',
        details: 'Description: No <order>\nProgram: P\nMethod: M\nTable: T\nField: F',
      },
    ],
    [
      'a text of several lines',
      { type: 'dialog', level: 'error', message: 'Title\n\nOne: 1\nTwo' },
      { title: 'Title', message: 'One: 1\nTwo' },
    ],
    ['a single line', { type: 'dialog', level: 'error', message: 'Only: this' }, 'Only: this'],
  ])('shows %s as a dialog', (_name, message, options) => {
    // The exception in the table names neither type nor level, so reaching this spy also proves
    // the defaults, dialog and error.
    const error = vi.spyOn(TestBed.inject(OxDialogService), 'error').mockReturnValue(undefined);
    service.handleMessage(message);
    expect(error).toHaveBeenCalledWith(options);
  });

  it('escapes what it puts into a toast', () => {
    // No level is given; the error toast comes from the default for exceptions. The title is the
    // first line of the exception's text, and the blank line after it is swallowed.
    service.handleMessage({ type: 'toast', message: exception });
    expect(toasts.show.mock.lastCall?.[0]).toMatchObject({
      title: 'App.NotFound',
      message:
        '<p>Description: No &lt;order&gt;<br />Program: P<br />Method: M<br />Table: T<br />Field: F</p>',
      toastType: 'error',
    });
  });

  it('delivers the button that ended a slide-out message', () => {
    const results: unknown[] = [];
    const message = { type: 'slideout', level: 'question', buttons: 'yesNo', message: 'Sure?' };
    // The subscription is needed, since a slide-out message is not shown before it. The panel is
    // then expected at once, without waiting.
    service.handleMessage(message).subscribe(({ result }) => results.push(result));
    const [panel] = panels;
    expect(panel.buttons.map(({ labelText }) => labelText)).toEqual(['Yes', 'No']);
    panel.buttons[0].oxOnClick();
    // After a button, the panel's going must not add a second result.
    panel.onGone!();
    expect(results).toEqual(['Yes']);
    expect(closePanel).toHaveBeenCalledOnce();
    service.handleMessage(message).subscribe(({ result }) => results.push(result));
    // Here no button was pressed, so the going alone has to answer, with Cancel, although the set
    // holds only Yes and No.
    panels[1].onGone!();
    expect(results).toEqual(['Yes', 'Cancel']);
  });

  it('is loaded by the first message that an activity brings', async () => {
    const { HandleMessage } = OxGenericActivityId;
    const info = vi.spyOn(TestBed.inject(OxLogService), 'info').mockReturnValue();
    // The offer is made inside an injection context, where inject() may be called.
    TestBed.runInInjectionContext(offerMessageHandler);
    const answer = TestBed.inject(OxGenericActivityService).ask(HandleMessage, 'Saved');
    expect(await firstValueFrom(answer)).toMatchObject({ type: 'log', message: 'Saved' });
    // Exactly once matters here: the message that travels through the activity may not be written
    // twice.
    expect(info).toHaveBeenCalledExactlyOnceWith('Saved');
  });
});
