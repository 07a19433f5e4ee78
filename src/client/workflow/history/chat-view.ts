/*
 * Fills its own host element with the nodes that createChatNodes makes of the server's HTML, so
 * the template stays empty. The host is also what scrolls, and its tabindex lets the keyboard
 * reach it.
 */
import { Component, ElementRef, Input, inject } from '@angular/core';
import { OxSessionService } from '@platform/session/session-service';
import { createChatNodes } from './chat-nodes';

/** Shows the chat of a workflow as the server has formatted it. */
@Component({
  selector: 'app-chat-view',
  template: '',
  styles: `
    :host {
      display: block;
      overflow: auto;
      max-height: 50vh;
      min-height: 80px;
      /* Whatever its styles say, nothing in the chat leaves this place. */
      contain: paint;
      overflow-wrap: anywhere;
    }
  `,
  host: { tabindex: '0' },
})
export class ChatView {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly session = inject(OxSessionService);

  @Input({ required: true })
  set html(html: string) {
    // Replaces the former chat as a whole. Nodes put in this way don't pass Angular's sanitizing
    // of bindings, so the HTML has to go through createChatNodes first.
    this.element.replaceChildren(createChatNodes(html, this.session.serverUrl));
  }
}
