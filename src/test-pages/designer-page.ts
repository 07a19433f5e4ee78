/*
 * Lets a component be picked from a palette, previews it and edits its properties in a sheet
 * beside it. Choosing an entry builds one Design, whose model object goes to both the preview and
 * the sheet, so they work on the same data. The page also answers two activities that ask for page
 * names and for a sliding panel, and keeps the list of pages that these answers draw on.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Subject, take } from 'rxjs';
import { PromptPanel } from '@client/shell/prompt-panel/prompt-panel';
import { OxTemplateOutlet } from '@platform/components/factories/template-outlet';
import type { OxTemplateOutletSource } from '@platform/components/factories/template-outlet';
import { OxGenericActivityId } from '@platform/core/activities/generic-activity-id';
import { OxGenericActivityService } from '@platform/core/activities/generic-activity-service';
import { OxCancelObject } from '@platform/core/activities/cancel-object';
import { OxActivityPhase } from '@platform/core/enums/object-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import { OxComponentPropertyRegistryService } from '@platform/extras/designer/component-property-registry-service';
import { OxComponentPropertyService } from '@platform/extras/designer/component-property-service';
import type { OxPaletteComponent } from '@platform/extras/designer/plugin-component';
import type { OxComponentDescriptor } from '@platform/extras/designer/property-descriptor';
import { OxShellService } from '@platform/shell/shell-service';
import { OxView } from '@platform/views/view/view';
import { TestPropertySheet } from './property-sheet';

/**
 * Everything the template needs for one chosen component. The key also tracks the block in the
 * template, so another key makes a fresh preview and sheet.
 */
interface Design {
  key: string;
  name: string;
  descriptor: OxComponentDescriptor;
  /**
   * The same object as the componentModel in preview, not a copy of it.
   */
  model: Record<string, unknown>;
  preview: OxTemplateOutletSource;
}

/** What some components can't be without. */
const contents: Record<string, () => object> = {
  'lumvex-panel-card-grid': () => ({
    gridModel: { columns: [{ field: 'name' }, { field: 'city' }], data: createRows() },
  }),
  'lumvex-panel-card-gantt': () => ({ ganttModel: {} }),
};

/** A small designer: a palette, the component that is chosen from it, and what that can be told. */
@Component({
  selector: 'app-test-designer-page',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTemplateOutlet, OxView, TestPropertySheet],
  template: `
    <ox-view [model]="{ title: 'Designer' }">
      <div class="designer">
        <nav aria-label="Components">
          @for (component of palette; track component.ctrlName) {
            <button
              type="button"
              [title]="component.description"
              [attr.aria-current]="design?.key === component.ctrlName"
              (click)="choose(component)"
            >
              {{ component.displayName }}
            </button>
          }
        </nav>
        @for (chosen of design ? [design] : []; track chosen.key) {
          <section class="preview" aria-label="Preview">
            <ng-container [oxTemplateOutlet]="chosen.preview" />
          </section>
          <section aria-label="Properties">
            <h2>{{ chosen.name }}</h2>
            <app-test-property-sheet
              name="Sheet"
              [descriptor]="chosen.descriptor"
              [model]="chosen.model"
            />
          </section>
        }
      </div>
    </ox-view>
  `,
  styles: `
    .designer {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(280px, 100%), 1fr));
      gap: 16px;
      align-items: start;
    }

    nav {
      display: flex;
      flex-wrap: wrap;
      gap: 8px;
    }

    @media (min-width: 900px) {
      .preview {
        position: sticky;
        top: 0;
      }
    }

    button {
      min-height: 44px;
      padding: 0 12px;
      border: 1px solid var(--ox-color-border);
      background: var(--ox-color-surface);
      color: inherit;
      font: inherit;
    }

    button[aria-current='true'] {
      border-color: var(--ox-color-accent);
    }
  `,
})
export class TestDesignerPage {
  protected design?: Design;
  private readonly components = inject(OxComponentPropertyService);
  /**
   * Reads what the registry has at construction; the constructor reads it again once configuration
   * is reported. The service field has to stay above this one, as the initialiser uses it.
   */
  protected palette = this.components.getPluginComponents();
  private readonly activities = inject(OxGenericActivityService);
  private readonly shell = inject(OxShellService);
  private readonly pages = ['Home', 'Orders'];

  constructor() {
    inject(OxComponentPropertyRegistryService)
      .onConfigured()
      .pipe(take(1))
      .subscribe(() => (this.palette = this.components.getPluginComponents()));
    inject(OxDataViewModelService).variables.set('sysPluginParams', {
      isPageLevel: true,
      isConfiguratorAPI: false,
    });
    // Hands out the live array, so a page added later through askForPage() is in it at the next
    // request.
    this.answer(OxGenericActivityId.GetPageNames, () => this.pages);
    this.answer(OxGenericActivityId.ShowSlidingPanel, () => this.askForPage());
  }

  protected choose({ ctrlName: key, displayName: name = '', behavior }: OxPaletteComponent): void {
    // The assertion expects a descriptor for every palette entry; the sheet gets it as it is.
    const descriptor = this.components.getExtendedPropertyBag(key, { view: 'Test', page: 'Home' })!;
    // Components may name the fields that take their title. Those that name none get the display
    // name as labelText.
    const titles = behavior?.newComponentTitleField ?? ['labelText'];
    // Titles are spread last and so win over the fixed contents. A key without contents adds
    // nothing, since spreading undefined is harmless.
    const model = {
      ...contents[key]?.(),
      ...Object.fromEntries(titles.map((title) => [title, name])),
    };
    // Cards have a key of their own in the palette.
    const preview = { component: key.replace('lumvex', 'ox'), componentModel: model };
    this.design = { key, name, descriptor, model, preview };
  }

  private answer(activityId: string, handler: () => unknown): void {
    const { onActivity } = OxActivityPhase;
    // The activity id is passed twice, as the activity to answer and again as the last argument.
    this.activities.createAndRegisterHandler(activityId, onActivity, handler, activityId);
  }

  /**
   * Returns at once, before the user has answered; the name or the cancel object follows through
   * the subject. A subject doesn't replay, so the caller has to subscribe before a button is
   * pressed.
   */
  private askForPage(): Subject<unknown> {
    const answer = new Subject<unknown>();
    // Shared with the prompt through the panel's model; the Add button takes the name from its
    // first entry.
    const inputModelData: string[] = [];
    const panel = {
      title: 'New page',
      dialogBody: { inputPrompt: [{ inputLabel: 'Name', inputPrompt: {}, inputModelData }] },
      buttons: [
        {
          id: 'add',
          labelText: 'Add',
          oxOnClick: () => {
            // The page joins the list before the answer is sent, so whoever gets the answer can
            // already find it there.
            this.pages.push(inputModelData[0]);
            this.shell.popSlidePanel(panel);
            answer.next(inputModelData[0]);
          },
        },
      ],
      // Sends an answer on cancel too, so the caller isn't left waiting.
      onCancelHandler: () => answer.next(OxCancelObject.CancelObject),
    };
    this.shell.pushSlidePanel(PromptPanel, panel);
    return answer;
  }
}

/**
 * Builds 50 new rows on each call, Customer 1 to Customer 50, so that no two chosen grids share
 * their data.
 */
function createRows(): object[] {
  return Array.from({ length: 50 }, (_, index) => ({
    name: `Customer ${index + 1}`,
    city: 'Bremen',
  }));
}
