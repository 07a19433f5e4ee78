/*
 * Checks how the view service places the focus and spreads a screen's actions. A small screen of
 * test fields gives the focus search real elements, while the hot key port is replaced by mocks.
 * The service works on the same view object that the tests hold, so its effects are read straight
 * from there.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { OxBaseComponent } from '@platform/components/base/base-component';
import { OxEventService } from '@platform/core/event-service';
import { OxEvents } from '@platform/core/events';
import { OX_HOT_KEY_PORT } from '@platform/core/ports/hot-key-port';
import { OxShellService } from '../shell-service';
import type { OxViewModel } from './view-model';
import { OxViewService } from './view-service';

@Component({
  selector: 'ox-test-field',
  template: '<input #oxComponentFocusElement [id]="id" />',
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Field extends OxBaseComponent {
  override getDefaultModel() {
    return { ...super.getDefaultModel(), objectName: 'Field', supportsFocus: true };
  }
}

@Component({
  imports: [Field],
  changeDetection: ChangeDetectionStrategy.Eager,
  template: `
    <div class="ox-view-content">
      <ox-test-field id="plain" />
      <ox-test-field id="wanting" [autoFocus]="true" />
      <ox-test-field id="readonly" [autoFocus]="true" [readonly]="true" />
    </div>
    <div class="ox-base-sliding-panel" inert><ox-test-field id="lower" [autoFocus]="true" /></div>
    <div class="ox-base-sliding-panel"><ox-test-field id="upper" [autoFocus]="true" /></div>
  `,
})
class Screen {}

describe('OxViewService', () => {
  let service: OxViewService;
  let view: OxViewModel;
  // The tests of this block share these mocks, so a check looks at the last call rather than at
  // the number of calls.
  const hotKeys = { loadActions: vi.fn(), cleanActionHotkeys: vi.fn() };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideRouter([]), { provide: OX_HOT_KEY_PORT, useValue: hotKeys }],
    });
    service = TestBed.inject(OxViewService);
    view = service.model.view = { title: 'List' };
  });

  it('focuses what wants it when a view is shown, or in the panel on top', () => {
    const fixture = TestBed.createComponent(Screen);
    // An element can take the focus only inside the document, and with a panel open the search
    // starts from the document itself. The last line of the test takes the screen out again.
    document.body.append(fixture.nativeElement);
    fixture.detectChanges();
    view.componentElementRef = fixture.elementRef;
    // The service listens for this event from its constructor on. With autoTabIndex unset it skips
    // the first tab stop and goes straight to the field that asks for focus.
    TestBed.inject(OxEventService).broadcast(OxEvents.OxViewInitialized);
    expect(document.activeElement?.id).toBe('wanting');
    vi.spyOn(TestBed.inject(OxShellService), 'isSlidingPanelExtended', 'get').mockReturnValue(true);
    service.setFocus();
    expect(document.activeElement?.id).toBe('upper');
    fixture.nativeElement.remove();
  });

  it('installs the actions of a screen everywhere', () => {
    const onAction = vi.fn();
    const save = { id: 'save', caption: 'Save', onAction };
    // The second entry is a template tool, which is taken out of the list before shortcuts and
    // context menu are built, so only "save" reaches them.
    const actions = { data: [save, { id: 'x', sysType: 'template_delete' }] };
    service.setActionsModel(actions, true);
    expect(view.actions).toBe(actions);
    expect(hotKeys.loadActions).toHaveBeenLastCalledWith([save], 'List', true);
    const [item] = view.contextMenu!.items;
    expect(item).toMatchObject({ id: 'save', text: 'Save' });
    item.onAction({}, save);
    expect(onAction).toHaveBeenCalled();
  });

  it('inserts and removes single actions', () => {
    // The first insert creates the missing action list. Index 5 lies past the end and appends,
    // while -1 is raised to 0 and puts the item in front: b, then b c, then a b c.
    service.insertActionItem({ id: 'b' });
    service.insertActionItem({ id: 'c' }, 5);
    service.insertActionItem({ id: 'a' }, -1);
    expect(view.actions?.data?.map(({ id }) => id)).toEqual(['a', 'b', 'c']);
    service.removeActionItem('b');
    // An unknown id must leave the list alone; splicing at its index of -1 would cut off the last
    // action.
    service.removeActionItem('missing');
    expect(service.getActionItemIndex('c')).toBe(1);
    expect(service.getActionItemIndex('b')).toBe(-1);
  });
});
