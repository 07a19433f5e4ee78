/*
 * Checks the template outlet through a small host component: what it shows for templates,
 * component types, functions and ids registered later, and that a rendered view survives new
 * context values. The tests set the host's source or context, run change detection and read the
 * text inside the main element.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, TemplateRef, ViewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxComponentFactoryService } from './component-factory-service';
import { OxTemplateFactoryService } from './template-factory-service';
import { OxTemplateOutlet } from './template-outlet';
import type { OxTemplateOutletSource } from './template-outlet';

@Component({ template: 'shown {{ model?.text }}', changeDetection: ChangeDetectionStrategy.Eager })
class ShownComponent {
  /**
   * Comes from the source's componentModel, so the rendered text shows that the model has arrived.
   */
  model?: { text: string };
}

@Component({
  imports: [OxTemplateOutlet],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <ng-template #greeting let-name="name" let-host="oxHost">
      <input />{{ name }} in {{ host.title }}
    </ng-template>
    <main><ng-container [oxTemplateOutlet]="source" [oxTemplateOutletContext]="context" /></main>
  `,
})
class HostComponent {
  /**
   * Resolved by the first detectChanges in beforeEach, so the tests can pass it on as a source.
   */
  @ViewChild('greeting') greeting!: TemplateRef<unknown>;
  title = 'host';
  source?: TemplateRef<unknown> | OxTemplateOutletSource;
  context: Record<string, unknown> = { name: 'Ann' };
}

describe('OxTemplateOutlet', () => {
  let fixture: ComponentFixture<HostComponent>;
  let host: HostComponent;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    fixture = TestBed.createComponent(HostComponent);
    host = fixture.componentInstance;
    fixture.detectChanges();
  });

  function main(): HTMLElement {
    return fixture.nativeElement.querySelector('main');
  }

  function show(source: HostComponent['source']): string {
    host.source = source;
    fixture.detectChanges();
    return main().textContent.trim();
  }

  it('keeps a rendered view while only the values of its context change', () => {
    expect(show(host.greeting)).toBe('Ann in host');
    // The element serves as a marker: a view created anew would hold another input, and the last
    // check would fail.
    const input = main().querySelector('input');
    // First comes a new record with the same key, then a change in place; neither alters the set
    // of names, so the outlet doesn't render anew.
    host.context = { name: 'Bob' };
    fixture.detectChanges();
    host.context['name'] = 'Cid';
    fixture.detectChanges();
    expect(main().textContent.trim()).toBe('Cid in host');
    expect(main().querySelector('input')).toBe(input);
  });

  it('tells component types from functions that choose one', () => {
    const componentModel = { text: 'now' };
    // A class is a function as well, so typeof alone can't tell these two sources apart.
    expect(show({ component: ShownComponent, componentModel })).toBe('shown now');
    expect(show({ component: () => ShownComponent, componentModel })).toBe('shown now');
  });

  it('shows what is registered later', () => {
    expect(show({ component: 'late', componentModel: () => ({ text: 'late' }) })).toBe('');
    // The outlet creates the component during this call; change detection then fills in its text.
    TestBed.inject(OxComponentFactoryService).add('late', ShownComponent);
    fixture.detectChanges();
    expect(main().textContent).toBe('shown late');

    expect(show({ template: 'greeting' })).toBe('');
    // The id differs in case from the one asked for, since a waiting outlet ignores case.
    TestBed.inject(OxTemplateFactoryService).add('Greeting', host.greeting);
    fixture.detectChanges();
    expect(main().textContent.trim()).toBe('Ann in host');
  });
});
