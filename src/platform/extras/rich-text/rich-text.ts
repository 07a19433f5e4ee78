/*
 * Wraps a Squire editor as a form value of HTML, with a tool bar that moves the groups without
 * room into a popup. A value from outside goes through showValue into the editor; the first real
 * change by the user begins an entry, and takeTyped turns the text into the value when it is saved
 * or the focus leaves. While an entry is open, showValue leaves the editor alone. The fields
 * shownValue and unchangedText tell real changes from mere echoes, so they have to be set together
 * with the editor's content. Tools run through use, which reads the states again afterwards.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  Input,
  TemplateRef,
  ViewChild,
  ViewEncapsulation,
  inject,
} from '@angular/core';
import type { AfterViewInit, OnDestroy } from '@angular/core';
import Squire from 'squire-rte';
import { ModelField } from '@platform/components/base/model-field';
import { provideValueAccessor } from '@platform/components/base/value-accessor';
import { OxValueComponent } from '@platform/components/base/value-component';
import type { OxValueModel } from '@platform/components/base/value-component';
import { OxButton } from '@platform/components/button/button';
import { OxDropdown } from '@platform/components/dropdown/dropdown';
import { OxTextBox } from '@platform/components/text-box/text-box';
import type { OxTextBoxModel } from '@platform/components/text-box/text-box';
import { cleanHtml, isCleanAddress } from '@platform/core/clean-html';
import { OxButtonType } from '@platform/core/enums/control-enums';
import { dialogStrings } from '@platform/core/strings/dialog-strings';
import type { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxColorPicker } from '../color-picker/color-picker';
import { richTextStrings } from './rich-text-strings';
import { fullToolBar, linkTool, shortToolBar } from './rich-text-tools';
import type { RichTextChoice, RichTextTool } from './rich-text-tools';

export interface OxRichTextModel extends OxValueModel<string> {
  /** Whether the tool bar has all tools, or those that are used most. */
  showAllToolbarItems?: boolean;
}

/** An editor for a formatted text. Its value is HTML, which is cleaned before it is shown. */
@Component({
  selector: 'ox-rich-text',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxButton, OxColorPicker, OxDropdown, OxTextBox],
  providers: [provideValueAccessor(() => OxRichText)],
  templateUrl: './rich-text.html',
  styleUrls: ['../../components/field-frame/field-frame.scss', './rich-text.scss'],
})
export class OxRichText
  extends OxValueComponent<OxRichTextModel>
  implements AfterViewInit, OnDestroy
{
  @Input() @ModelField() showAllToolbarItems?: boolean;

  @ViewChild('bar') private readonly bar?: ElementRef<HTMLElement>;
  @ViewChild('groupsTemplate') private readonly groupsTemplate!: TemplateRef<unknown>;
  @ViewChild('linkTemplate') private readonly linkTemplate!: TemplateRef<unknown>;

  protected readonly strings = richTextStrings;
  protected readonly saveText = dialogStrings.save;
  protected readonly submitType = OxButtonType.Submit;
  protected readonly okText = dialogStrings.ok;
  /** What the selected text has, by the tools that show it. */
  protected readonly states = new Map<RichTextTool, string | boolean>();
  /** How many groups of tools find room in the bar. */
  protected shownCount = Infinity;
  protected readonly linkBox: OxTextBoxModel = { updateOn: 'change' };
  protected hasWrongAddress = false;
  private readonly choices = new Map<RichTextTool, RichTextChoice[]>();
  /**
   * Missing until the view is drawn, so a showValue before that does nothing and ngAfterViewInit
   * has to repeat it.
   */
  private editor?: Squire;
  /** The value whose text stands in the editor unchanged. */
  private shownValue?: string;
  /** The same as the editor writes it. */
  private unchangedText = '';
  private popup?: OxPopupRef;
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);

  override getDefaultModel(): Partial<OxRichTextModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxRichText',
      configKey: 'ox-rich-text',
      value: '',
      showAllToolbarItems: true,
    };
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    const { zone } = this.oxComponentShared;
    // The editor listens to many events of the page; outside the zone these start no change
    // detection. Only the two handlers below go back in.
    zone.runOutsideAngular(() => {
      const { nativeElement } = this.oxComponentFocusElement as ElementRef<HTMLElement>;
      // The editor calls this to turn HTML into nodes, so what setHTML is given passes through
      // cleanHtml.
      this.editor = new Squire(nativeElement, { sanitizeToDOMFragment: (html) => cleanHtml(html) });
      // The editor makes it editable, whatever the template says.
      nativeElement.setAttribute('contenteditable', String(!this.inactive()));
      this.showValue();
      this.editor.addEventListener('input', () =>
        zone.run(() => this.invokeValueChange(this.editor!.getHTML())),
      );
      this.editor.addEventListener('pathChange', () => zone.run(() => this.readStates()));
      this.watchWidth();
    });
    // The page is being drawn, which is no time to change it.
    void Promise.resolve().then(() => this.readStates());
  }

  override ngOnDestroy(): void {
    this.editor?.destroy();
    super.ngOnDestroy();
  }

  // The value

  protected override showValue(): void {
    // Setting the same HTML again would rebuild the content and lose the caret, hence the
    // comparison with shownValue.
    const value = String(this.newestValue ?? '');
    if (this.editor && !this.entry && value !== this.shownValue) {
      this.shownValue = value;
      // The editor may write the HTML differently, wrapping a bare "abc" in a block for instance.
      // Its own form is kept, since invokeValueChange compares with what getHTML returns.
      this.unchangedText = this.editor.setHTML(value).getHTML();
    }
  }

  override takeTyped(): void {
    if (this.entry) {
      const value = this.readText();
      // Both fields are set before the value, so that a showValue caused by the assignment finds
      // nothing to do. They can differ: for an emptied editor the value is '' while unchangedText
      // still has the markup of an empty block.
      this.shownValue = value;
      this.unchangedText = this.editor!.getHTML();
      this.value = value;
      this.oxEventHandler('oxOnValueChange', value);
      this.countShownGroups();
    }
  }

  override dropTyped(): void {
    // Undefined equals no string, so the next showValue without an open entry puts the value back,
    // even if it is the same as before.
    this.shownValue = undefined;
    super.dropTyped();
  }

  /** Whether the text was changed since its value was taken last. */
  get valueChanged(): boolean {
    return !!this.entry;
  }

  /** Notes whether the text was changed: the editor also tells of changes around it. */
  invokeValueChange(newValue: string): void {
    // Only the first difference counts; later input finds the entry open. Typing the old text
    // again does not end the entry here.
    if (!this.valueChanged && newValue !== this.unchangedText) {
      this.beginEntry();
      this.shownValue = undefined;
      // The button that saves takes room from the tools.
      this.countShownGroups();
    }
  }

  /** Takes the text as the value. */
  save(): void {
    if (!this.inactive()) {
      this.takeTyped();
    }
  }

  private readText(): string {
    const editor = this.editor!;
    const root = editor.getRoot();
    // Blank text alone doesn't make the editor empty: a single line, picture, table or list item
    // is content too. A block with nothing but spaces gives ''.
    const isEmpty = !root.textContent.trim() && !root.querySelector('img, hr, table, li');
    return isEmpty ? '' : editor.getHTML();
  }

  // Focus

  protected enter(event: FocusEvent): void {
    if (!this.holds(event.relatedTarget)) {
      this.oxEventHandler('oxOnFocus', event);
    }
  }

  protected leave(event: FocusEvent): void {
    if (!this.holds(event.relatedTarget)) {
      // Saved first, so that the new value is in place and reported before the blur is handled.
      this.save();
      this.onBlurEvent(event);
    }
  }

  /**
   * Asks the popup service, as the address box stands in a popup: moving there should not count as
   * leaving the editor.
   */
  private holds(target: EventTarget | null): boolean {
    return this.popups.isWithin(this.elementReference.nativeElement, target);
  }

  // The tools

  protected get groups(): readonly RichTextTool[][] {
    return this.showAllToolbarItems ? fullToolBar : shortToolBar;
  }

  protected titleOf({ title }: RichTextTool): string {
    return richTextStrings[title];
  }

  /**
   * Keeps the list of each tool, so that repeated calls return the same array and not a new one
   * each time. Only for tools that have choices.
   */
  protected choicesOf(tool: RichTextTool): RichTextChoice[] {
    if (!this.choices.has(tool)) {
      this.choices.set(tool, tool.choices!());
    }
    return this.choices.get(tool)!;
  }

  private readStates(): void {
    for (const tool of this.groups.flat()) {
      // Tools without read, such as undo or the colours, get no entry in states.
      if (tool.read) {
        this.states.set(tool, tool.read(this.editor!));
      }
    }
  }

  protected press(tool: RichTextTool, event: Event): void {
    if (tool === linkTool) {
      this.askForAddress(event);
    } else {
      this.use(tool);
    }
  }

  protected use(tool: RichTextTool, value = ''): void {
    // The button, drop-down or popup that was used may hold the focus, so the editor gets it back
    // before the tool changes the selected text.
    this.editor!.focus();
    tool.run(this.editor!, value);
    this.readStates();
  }

  private askForAddress({ currentTarget }: Event): void {
    // What was left from an earlier link, its address and its error, is cleared before the popup
    // opens.
    this.linkBox.value = '';
    this.hasWrongAddress = false;
    this.popup = this.popups.open(this.linkTemplate, {
      anchor: currentTarget as Element,
      injector: this.injector,
    });
    this.popup.element.querySelector('input')?.focus();
  }

  protected addLink(event: Event): void {
    // Keeps the browser from sending the form, which would load a page.
    event.preventDefault();
    const text = this.linkBox.value!.trim();
    // Who types "example.com" means no page of ours.
    const address = /^([a-z][a-z\d+.-]*:|[/#?.])/i.test(text) ? text : `https://${text}`;
    this.hasWrongAddress = !text || !isCleanAddress(address);
    if (!this.hasWrongAddress) {
      this.popup?.close();
      this.use(linkTool, address);
    }
  }

  // Tools that find no room

  protected showMore({ currentTarget }: Event): void {
    this.popups.open(this.groupsTemplate, {
      anchor: currentTarget as Element,
      classes: 'ox-rich-text-more',
      injector: this.injector,
      inputs: { $implicit: this.groups.slice(this.shownCount), count: Infinity },
    });
  }

  private watchWidth(): void {
    if (this.oxComponentShared.browserSupportsResizeObservers(window)) {
      // An observer also reports once when it starts, which gives the first count. Without this
      // support, groups are counted only when an entry begins or is taken.
      const observer = new ResizeObserver(() => this.countShownGroups());
      observer.observe(this.elementReference.nativeElement);
      this.subs.sink = () => observer.disconnect();
    }
  }

  /** Counts the groups in the first line, once they are drawn. */
  private countShownGroups(): void {
    requestAnimationFrame(() => {
      // A group that wrapped to another line has a different offsetTop from the bar. With tops of
      // 0, 0, 0 and 40, the index found is 3, so three groups are shown; if none has wrapped, or
      // there is no bar, the count is Infinity.
      const groups = [...(this.bar?.nativeElement.querySelectorAll('.ox-rich-text-group') ?? [])];
      const top = this.bar?.nativeElement.offsetTop;
      const hidden = groups.findIndex((group) => (group as HTMLElement).offsetTop !== top);
      const count = hidden < 0 ? Infinity : hidden;
      // Only a new count enters the zone; otherwise each resize would start a change detection for
      // nothing.
      if (count !== this.shownCount) {
        this.oxComponentShared.zone.run(() => (this.shownCount = count));
      }
    });
  }
}
