/*
 * Tests both binding directives together in one host, whose items and paragraph depend on a task
 * view that appears only during the test. The same steps of adding, moving and emptying that view
 * must change the rendered text and the disabled states alike.
 */
import { provideHttpClient } from '@angular/common/http';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ComponentFixture } from '@angular/core/testing';
import { OxBindingComponentService } from '@platform/data/binding/binding-component-service';
import type { OxBoundItem } from '@platform/data/binding/binding-component-service';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxBindingDirective } from './binding-directive';
import { OxBindingItem } from './binding-item';

@Component({
  imports: [OxBindingDirective, OxBindingItem],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div oxBindingItem [bindingItems]="items"></div>
    <p *oxBinding="'task'; let row">{{ row?.['name'] ?? 'nothing' }}</p>
  `,
})
class HostComponent {
  items: OxBoundItem[] = [
    { oxBinding: 'task.name' },
    { oxBinding: 'task.id', isKeyField: true },
    { oxBinding: 'user.name' },
  ];

  /**
   * Sets the items up before the template hands them to the directive, which skips items without
   * sysBinding when rows come and go.
   */
  constructor() {
    const service = inject(OxBindingComponentService);
    this.items.forEach((item) => service.setBindingItem(item));
  }
}

describe('binding directives', () => {
  let fixture: ComponentFixture<HostComponent>;
  let dataModel: OxDataViewModelService;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient()] });
    dataModel = TestBed.inject(OxDataViewModelService);
    // The user view exists before the host does, so the third item starts enabled, while the task
    // view is still missing.
    dataModel.add('user', [{ name: 'Ann' }]);
    fixture = TestBed.createComponent(HostComponent);
    fixture.detectChanges();
  });

  // Gives the text first and then one flag per item; an item whose disabled is undefined counts as
  // enabled.
  function shown(): unknown[] {
    fixture.detectChanges();
    const disabled = fixture.componentInstance.items.map((item) => !!item.disabled);
    return [fixture.nativeElement.textContent.trim(), ...disabled];
  }

  it('follow the rows of a view that comes later', () => {
    // Only task.name is disabled: task.id lacks its view too, but is a key field.
    expect(shown()).toEqual(['nothing', true, false, false]);
    const view = dataModel.add('task', [{ name: 'Read' }, { name: 'Write' }]);
    expect(shown()).toEqual(['Read', false, false, false]);
    view.row = 1;
    expect(shown()).toEqual(['Write', false, false, false]);
    view.load([]);
    expect(shown()).toEqual(['nothing', true, false, false]);
  });
});
