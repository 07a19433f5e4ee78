import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  Input,
  ViewEncapsulation,
  afterNextRender,
  inject,
} from '@angular/core';
import type { AfterViewInit, TemplateRef } from '@angular/core';
import { OxTypedWord, entryByKey, findEntryByStart } from '@platform/kit/list/list-navigation';
import type { OxListShape } from '@platform/kit/list/list-navigation';
import { OxPopupRef } from '@platform/kit/popup/popup-ref';
import { OxPopupService } from '@platform/kit/popup/popup-service';
import { OxSvgIcon } from '../svg-icon/svg-icon';
import type { OxMenuEntry } from './menu-entry';
import { menuStrings } from './menu-strings';

/** The time after which a typed letter begins a new word, in milliseconds. */
const typingPause = 1000;
/** Menus up to this width, in pixels, open their sub-menus in their own place. */
const phoneWidth = 480;

/**
 * The content of a menu's popup. Arrows, Home, End and typed letters move between the entries; Enter,
 * Space and a click choose one or open its sub-menu.
 */
@Component({
  selector: 'ox-menu',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  imports: [NgTemplateOutlet, OxSvgIcon],
  templateUrl: './menu.html',
  styleUrl: './menu.scss',
})
export class OxMenu implements AfterViewInit {
  @Input() entries: OxMenuEntry[] = [];
  /** The name of the menu, for screen readers and for the title on a phone. */
  @Input() label = '';
  /** Draws the entries that are no folders; it is given the owner's record as `item`. */
  @Input() itemTemplate?: TemplateRef<unknown>;
  /** Takes the chosen entry; the owner closes the menu. */
  @Input() choose?: (entry: OxMenuEntry) => void;
  @Input() isSubMenu = false;

  protected readonly strings = menuStrings;
  /** The folders that were opened in place. */
  protected readonly path: OxMenuEntry[] = [];
  protected openFolder?: OxMenuEntry;
  private readonly popup = inject(OxPopupRef);
  private readonly popups = inject(OxPopupService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly typedWord = new OxTypedWord();

  ngAfterViewInit(): void {
    this.focusFirst();
  }

  protected get shown(): OxMenuEntry[] {
    return this.path.at(-1)?.children ?? this.entries;
  }

  /** Whether any entry has an icon; then the texts of all line up beside it. */
  protected get hasIcons(): boolean {
    return this.shown.some(({ icon, svgIcon, imageUrl }) => icon || svgIcon || imageUrl);
  }

  protected get fillsScreen(): boolean {
    return this.popup.options.phoneTop !== undefined && window.innerWidth <= phoneWidth;
  }

  protected close(): void {
    this.popup.close();
  }

  protected goBack(): void {
    const folder = this.path.pop()!;
    this.focusAfterDrawing(this.shown.indexOf(folder));
  }

  protected activate(entry: OxMenuEntry, event: Event): void {
    if (entry.isDisabled) {
      return;
    }
    if (!entry.children) {
      this.choose?.(entry);
    } else if (window.innerWidth <= phoneWidth) {
      this.path.push(entry);
      this.focusAfterDrawing(-1);
    } else if (this.openFolder !== entry) {
      this.openSubMenu(entry, event.currentTarget as HTMLElement);
    }
  }

  protected useKey(event: KeyboardEvent, entry: OxMenuEntry): void {
    // Keys of a control inside an entry belong to that control.
    if (event.target !== event.currentTarget || event.ctrlKey || event.metaKey || event.altKey) {
      return;
    }
    if (event.key === 'Tab') {
      this.popup.close();
    } else if (this.moveOrChoose(event, entry)) {
      event.preventDefault();
      event.stopPropagation();
    }
  }

  /** Whether the key meant something here. */
  private moveOrChoose(event: KeyboardEvent, entry: OxMenuEntry): boolean {
    const { key } = event;
    if (key === 'Enter' || key === ' ' || (key === 'ArrowRight' && entry.children)) {
      this.activate(entry, event);
      return true;
    }
    if (key === 'ArrowLeft' && (this.path.length || this.isSubMenu)) {
      if (this.path.length) {
        this.goBack();
      } else {
        this.popup.close();
      }
      return true;
    }
    const current = this.shown.indexOf(entry);
    const index = entryByKey(key, current, this.shape) ?? this.findTyped(key, current);
    this.focusAt(index);
    return index >= 0;
  }

  private findTyped(key: string, current: number): number {
    if (key.length !== 1) {
      return -1;
    }
    const word = this.typedWord.add(key, typingPause);
    const text = this.typedWord.isRepeatedLetter ? key : word;
    // One letter leads to the next entry that begins with it, more of them may mean the same entry.
    const start = current + (text.length === 1 ? 1 : 0);
    return findEntryByStart(text, start, this.shape, (index) => this.shown[index].text);
  }

  private openSubMenu(folder: OxMenuEntry, anchor: HTMLElement): void {
    this.openFolder = folder;
    const { itemTemplate, choose } = this;
    this.popups
      .open(OxMenu, {
        anchor,
        injector: this.injector,
        side: 'right',
        classes: this.popup.options.classes,
        inputs: {
          entries: folder.children,
          label: folder.text,
          itemTemplate,
          choose,
          isSubMenu: true,
        },
      })
      .closed.subscribe(() => (this.openFolder = undefined));
  }

  private get shape(): OxListShape {
    const { shown } = this;
    return {
      count: shown.length,
      pageSize: 10,
      isDisabled: (index) => !!shown[index].isDisabled,
    };
  }

  private focusAfterDrawing(index: number): void {
    afterNextRender(() => (index < 0 ? this.focusFirst() : this.focusAt(index)), {
      injector: this.injector,
    });
  }

  private focusFirst(): void {
    // The popup may not have its place yet; nothing may scroll to where it is now.
    this.focusAt(Math.max(entryByKey('Home', -1, this.shape) ?? 0, 0), { preventScroll: true });
  }

  private focusAt(index: number, options?: FocusOptions): void {
    this.element.querySelectorAll<HTMLElement>('.ox-user-option')[index]?.focus(options);
  }
}
