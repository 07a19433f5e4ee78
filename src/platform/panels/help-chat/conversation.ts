/*
 * Draws the messages it is given and emits what the user writes, without adding that to the list
 * itself. The host has to pass a new array for each change, because scrolling depends on a
 * comparison of references. Messages marked as HTML go through Angular's innerHTML binding, others
 * are interpolated as plain text. A typing message is drawn only while it is the last one, so the
 * next message makes it vanish.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { AfterViewChecked } from '@angular/core';
import type { OxChatMessage } from './chat-model';
import { conversationStrings } from './conversation-strings';

/** Shows the messages of a conversation, the newest always in sight, above a field to write the next one. */
@Component({
  selector: 'ox-conversation',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  template: `
    <div
      #list
      class="ox-conversation-messages"
      role="log"
      tabindex="0"
      [attr.aria-label]="strings.conversation"
    >
      @for (message of messages; track message) {
        @if (!message.typing) {
          <div
            class="ox-conversation-message"
            [class.ox-conversation-own]="message.author.id === user.id"
          >
            @if (message.textFormat === 'html') {
              <div class="ox-conversation-text" [innerHTML]="message.text"></div>
            } @else {
              <div class="ox-conversation-text">{{ message.text }}</div>
            }
          </div>
        } @else if ($last) {
          <div
            class="ox-conversation-message ox-conversation-typing"
            role="img"
            [attr.aria-label]="strings.typing"
          >
            <span></span><span></span><span></span>
          </div>
        }
      }
    </div>
    <form class="ox-conversation-form" (submit)="submit($event)">
      <input
        #field
        class="ox-field-input"
        autocomplete="off"
        enterkeyhint="send"
        [placeholder]="strings.message"
        [attr.aria-label]="strings.message"
      />
      <button
        type="submit"
        class="ox-conversation-send"
        [attr.aria-label]="strings.send"
        [title]="strings.send"
      >
        <i class="mdi mdi-send" aria-hidden="true"></i>
      </button>
    </form>
  `,
  styleUrl: './conversation.scss',
})
export class OxConversation implements AfterViewChecked {
  @Input({ required: true }) messages: readonly OxChatMessage[] = [];
  @Input({ required: true }) user: OxChatMessage['author'] = {};

  @Output() readonly sendMessage = new EventEmitter<{ message: OxChatMessage }>();

  @ViewChild('list', { static: true }) private readonly list!: ElementRef<HTMLElement>;
  @ViewChild('field', { static: true }) private readonly field!: ElementRef<HTMLInputElement>;

  protected readonly strings = conversationStrings;
  /**
   * The array that was last scrolled to its end.
   */
  private drawnMessages?: readonly OxChatMessage[];

  /**
   * By now new messages are in the DOM, so scrollHeight counts them. View checks run often;
   * without the comparison each would pull a user who has scrolled up back to the end.
   */
  ngAfterViewChecked(): void {
    if (this.messages !== this.drawnMessages) {
      this.drawnMessages = this.messages;
      this.scrollToBottom();
    }
  }

  setFocus(): void {
    this.field.nativeElement.focus();
  }

  scrollToBottom(): void {
    const { nativeElement } = this.list;
    // The browser limits scrollTop to its largest valid value, so the full height means the very
    // end.
    nativeElement.scrollTop = nativeElement.scrollHeight;
  }

  protected submit(event: Event): void {
    // Otherwise the browser would submit the form itself and load a page.
    event.preventDefault();
    const { nativeElement } = this.field;
    const text = nativeElement.value.trim();
    // " Hi " is sent as "Hi"; blanks alone send nothing and stay in the field.
    if (text) {
      nativeElement.value = '';
      this.sendMessage.emit({ message: { author: this.user, text } });
    }
  }
}
