/*
 * These tests type into an autocomplete input inside a small host component, which supplies the
 * suggestions and records the values it is told. The host never writes such a value back, so the
 * tests can tell what the control reports from what it holds.
 */
import { ChangeDetectionStrategy, Component, ViewChild } from '@angular/core';
import type { ComponentFixture } from '@angular/core/testing';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';
import { settle, showControls } from '../../../testing/control-page';
import { inputOf, pressKey } from '../../../testing/keys-and-inputs';
import { OxAutoCompleteInput } from './autocomplete-input';

@Component({
  imports: [OxAutoCompleteInput],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ox-autocomplete-input
      #control
      value="first"
      valueField="title"
      [data]="topics"
      [filterable]="true"
      [highlightFirst]="highlightFirst"
      (filterChange)="suggest($any($event))"
      (oxOnOpen)="open($event.event)"
      (oxOnValueChange)="told.push($event.event)"
    />
  `,
})
class HostComponent {
  @ViewChild('control') control!: OxAutoCompleteInput;
  highlightFirst = true;
  topics: { title: string }[] = [];
  readonly told: unknown[] = [];

  suggest({ event: text }: OxComponentEventArgs): void {
    // Typing 'x' leaves nothing to suggest; other text brings the same two topics, whatever it
    // says.
    this.topics = text === 'x' ? [] : [{ title: 'Scan a page' }, { title: 'Search' }];
  }

  /**
   * Preventing the event is how an owner keeps the list closed while it has no topics.
   */
  open(event: Event): void {
    if (!this.topics.length) event.preventDefault();
  }
}

describe('OxAutoCompleteInput', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;

  beforeEach(async () => {
    ({ fixture, host } = await showControls(HostComponent, 'none', []));
  });

  afterEach(() => vi.useRealTimers());

  // A dispatched input event doesn't change the text by itself, so the value is set first.
  // Settling then lets the host's new topics reach the control.
  async function type(text: string): Promise<void> {
    const input = inputOf(host.control);
    input.value = text;
    input.dispatchEvent(new InputEvent('input', { inputType: 'insertText' }));
    await settle(fixture);
  }

  // Enter alone takes the highlighted first topic, and one ArrowDown before it moves on to
  // 'Search'. Without a highlight, Enter reports the typed 's'.
  it.each([
    ['the first suggestion', true, ['Enter'], 'Scan a page'],
    ['the suggestion that the arrows reached', true, ['ArrowDown', 'Enter'], 'Search'],
    ['what is typed', false, ['Enter'], 's'],
  ])('tells %s, and leaves its value to the owner', async (_case, highlightFirst, keys, told) => {
    host.highlightFirst = highlightFirst;
    await settle(fixture);
    await type('s');
    expect(host.control.child.isOpen).toBe(true);
    keys.forEach((key) => pressKey(key, inputOf(host.control)));
    await settle(fixture);
    // The blur comes after Enter to show that leaving the input doesn't tell the value a second
    // time: told must hold exactly one entry.
    inputOf(host.control).dispatchEvent(new FocusEvent('blur'));
    expect([host.told, inputOf(host.control).value]).toEqual([[told], told]);
    // The control's value is still 'first', since the host binds that fixed text, although the
    // input shows the new one.
    expect([host.control.value, host.control.isOpen]).toEqual(['first', false]);
  });

  // The typed text has to stay in the input even though the list is kept from opening.
  it('stays closed when its owner has nothing to suggest', async () => {
    await type('x');
    expect([inputOf(host.control).value, host.control.isOpen]).toEqual(['x', false]);
  });
});
