/*
 * Opens real popups through the service and drives them with events on the document, checking
 * which one closes, where the focus goes and where a popup lands. Each test opens its popups from
 * a focused button and closes them itself, because the service keeps its document listeners while
 * one is open. A popup anchored inside another becomes nested in it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { pressKey } from '../../../testing/keys-and-inputs';
import { OxPopupRef } from './popup-ref';
import { OxPopupService } from './popup-service';

@Component({
  selector: 'ox-test-content',
  changeDetection: ChangeDetectionStrategy.Eager,
  template: '<input />',
})
class TestContent {
  /**
   * Creating the content fails unless the service provides the popup to it.
   */
  readonly popup = inject(OxPopupRef);
}

describe('OxPopupService', () => {
  let popups: OxPopupService;
  let opener: HTMLButtonElement;

  beforeEach(() => {
    popups = TestBed.inject(OxPopupService);
    opener = document.body.appendChild(document.createElement('button'));
    // Has to come before opening: a popup remembers the focused element when it is constructed.
    opener.focus();
  });

  afterEach(() => opener.remove());

  function open(anchor: Element = opener): OxPopupRef {
    const popup = popups.open(TestContent, { anchor });
    // The service moves no focus, so the helper does; this also lets the popup note that it has
    // had the focus.
    popup.element.querySelector('input')!.focus();
    return popup;
  }

  function press(target: Element): void {
    target.dispatchEvent(new Event('pointerdown', { bubbles: true }));
  }

  it('closes only the topmost by Escape, which nobody else hears, and gives the focus back', () => {
    const heard = vi.fn();
    document.body.addEventListener('keydown', heard);
    const lower = open();
    const lowerInput = document.activeElement!;
    const upper = open(lowerInput);
    const escape = () => pressKey('Escape');

    escape();
    expect([lower.isOpen, upper.isOpen]).toEqual([true, false]);
    expect(document.activeElement).toBe(lowerInput);
    escape();
    expect(lower.isOpen).toBe(false);
    expect(document.activeElement).toBe(opener);
    expect(heard).not.toHaveBeenCalled();
    // With no popup left the listeners are gone, so this key gets through to the body.
    escape();
    expect(heard).toHaveBeenCalledOnce();
    document.body.removeEventListener('keydown', heard);
  });

  it('gives the focus back that was lost inside, but not one that it never had', () => {
    const popup = open();
    (document.activeElement as HTMLElement).blur();
    popup.close();
    expect(document.activeElement).toBe(opener);

    const tooltip = popups.open(TestContent, { anchor: opener });
    // The focus is now on the body in both halves, but this popup never held it and so leaves it
    // there.
    opener.blur();
    tooltip.close();
    expect(document.activeElement).toBe(document.body);
  });

  it('closes only the topmost by a press elsewhere, but not by one on its anchor or inside', () => {
    const lower = open();
    const upper = open(lower.element.querySelector('input')!);
    press(upper.element.querySelector('input')!);
    // This input is the anchor of the upper popup, so pressing it closes nothing.
    press(lower.element.querySelector('input')!);
    expect(upper.isOpen).toBe(true);
    press(document.body);
    expect([lower.isOpen, upper.isOpen]).toEqual([true, false]);
    press(opener);
    expect(lower.isOpen).toBe(true);
    press(document.body);
    expect(lower.isOpen).toBe(false);
  });

  it('finds another place for a list that outgrows its first one', () => {
    const popup = popups.open(TestContent, { anchor: { x: 10, y: innerHeight - 60 } });
    const { element } = popup;
    const topAtHeight = (height: number) => {
      // Imitates the layout: the height stops at the cap, and clearing the cap, as the popup does
      // to measure, reveals the full height.
      const cap = () => parseFloat(element.style.maxHeight) || Infinity;
      const offsetHeight = { configurable: true, get: () => Math.min(height, cap()) };
      Object.defineProperty(element, 'offsetHeight', offsetHeight);
      popup.updatePosition();
      return parseFloat(element.style.top) - innerHeight;
    };
    // Below the point 60 - 8 - 4 = 48 pixels remain. A height of 40 fits, at -60 + 4 = -56; 300
    // doesn't and goes above, at -60 - 4 - 300 = -364.
    expect([topAtHeight(40), topAtHeight(300)]).toEqual([-56, -364]);
    popup.close();
  });

  it('counts nested popups as part of the element they belong to, and closes them with it', () => {
    const lower = open();
    const upper = open(lower.element.querySelector('input')!);
    // The search goes from the upper popup to its owner in the lower one, and from there to the
    // opener.
    expect(popups.isWithin(opener, upper.element.querySelector('input'))).toBe(true);
    expect(popups.isWithin(upper.element, opener)).toBe(false);
    lower.close();
    expect(upper.isOpen).toBe(false);
    expect(document.activeElement).toBe(opener);
  });
});
