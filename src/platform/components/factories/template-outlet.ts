import {
  ChangeDetectorRef,
  Directive,
  Input,
  TemplateRef,
  ViewContainerRef,
  inject,
  reflectComponentType,
} from '@angular/core';
import type {
  ComponentRef,
  EmbeddedViewRef,
  OnChanges,
  OnDestroy,
  SimpleChanges,
  Type,
} from '@angular/core';
import { filter, take } from 'rxjs';
import type { Subscription } from 'rxjs';
import { OxBaseComponent } from '../base/base-component';
import { OxComponentFactoryService } from './component-factory-service';
import { OxTemplateFactoryService } from './template-factory-service';

type Context = Record<string, unknown>;
type Template = TemplateRef<unknown> | string;
type ComponentChoice = Type<unknown> | string;
type ComponentChooser = (source: OxTemplateOutletSource) => ComponentChoice | undefined;

/** What an outlet shows: a component or a template, given itself, by its id or by a function. */
export interface OxTemplateOutletSource {
  component?: ComponentChoice | ComponentChooser;
  /** The created component's model, or a function that gives it. */
  componentModel?: object | ((source: OxTemplateOutletSource) => object | undefined);
  onComponentCreated?(instance: unknown): void;
  template?:
    Template | ((source: OxTemplateOutletSource, context: Context) => Template | undefined);
}

/**
 * Renders a template or a component that is chosen at run time. What is given by an id that nobody
 * has registered yet appears with its registration.
 */
@Directive({ selector: '[oxTemplateOutlet]' })
export class OxTemplateOutlet implements OnChanges, OnDestroy {
  @Input() oxTemplateOutlet?: TemplateRef<unknown> | OxTemplateOutletSource | null;
  @Input() oxTemplateOutletContext?: Context | null;

  private readonly container = inject(ViewContainerRef);
  private readonly components = inject(OxComponentFactoryService);
  private readonly templates = inject(OxTemplateFactoryService);
  // For a directive, this is the view of the component whose template it stands in.
  private readonly host = (inject(ChangeDetectorRef) as EmbeddedViewRef<unknown>).context;
  private view?: EmbeddedViewRef<unknown>;
  private component?: ComponentRef<unknown>;
  private shownKeys = '';
  private waiting?: Subscription;

  ngOnChanges(changes: SimpleChanges): void {
    const isNewSource = 'oxTemplateOutlet' in changes;
    const source = this.oxTemplateOutlet;
    if (isNewSource) {
      this.waiting?.unsubscribe();
    }
    if (!source || source instanceof TemplateRef) {
      this.render(source ?? undefined, isNewSource);
    } else if (source.component) {
      if (isNewSource) {
        this.showComponent(source);
      }
    } else {
      this.showTemplate(source, isNewSource);
    }
  }

  ngOnDestroy(): void {
    this.waiting?.unsubscribe();
    this.container.clear();
  }

  private showComponent(source: OxTemplateOutletSource): void {
    this.clear();
    const { component } = source;
    const choice = isChooser(component) ? component(source) : component;
    if (!this.create(choice, source) && typeof choice === 'string') {
      this.waiting = this.components
        .onAdded()
        .pipe(
          filter(({ id }) => isSameId(id, choice)),
          take(1),
        )
        .subscribe(() => {
          this.clear();
          this.create(choice, source);
        });
    }
  }

  private create(choice: ComponentChoice | undefined, source: OxTemplateOutletSource): boolean {
    const { componentModel } = source;
    const model = typeof componentModel === 'function' ? componentModel(source) : componentModel;
    this.component = this.components.createComponentFromTypeOrId(choice, this.container, model);
    if (this.component) {
      source.onComponentCreated?.(this.component.instance);
    }
    return !!this.component;
  }

  private showTemplate(source: OxTemplateOutletSource, isNewSource: boolean): void {
    const context = (this.oxTemplateOutletContext ??= {});
    const { template } = source;
    const choice = typeof template === 'function' ? template(source, context) : template;
    context['oxTemplate'] ??= source;
    const isId = typeof choice === 'string';
    const found = isId ? this.templates.get(choice) : choice;
    this.render(found, isNewSource);
    if (isId && !found) {
      this.waiting?.unsubscribe();
      this.waiting = this.templates
        .onAdded()
        .pipe(
          filter(({ templateId }) => isSameId(templateId, choice)),
          take(1),
        )
        .subscribe((registration) => this.render(registration.template, true));
    }
  }

  /** Renders the template; a view that only gets other values under the same names stays. */
  private render(template: TemplateRef<unknown> | undefined, isForced: boolean): void {
    const context = (this.oxTemplateOutletContext ??= {});
    context['oxHost'] = this.host;
    if (this.host instanceof OxBaseComponent) {
      context['oxHostModel'] = this.host.getModel();
    }
    const keys = Object.keys(context).sort().join();
    if (isForced || this.component || keys !== this.shownKeys) {
      this.clear();
      this.shownKeys = keys;
      this.view = template && this.container.createEmbeddedView(template, this.forwardContext());
    } else {
      this.view?.markForCheck();
    }
  }

  /** Lets the view read whatever record is the context now, changes made in place included. */
  private forwardContext(): Context {
    return new Proxy<Context>(
      {},
      {
        get: (_target, key) => Reflect.get(this.oxTemplateOutletContext ?? {}, key),
        set: (_target, key, value) => Reflect.set(this.oxTemplateOutletContext ?? {}, key, value),
      },
    );
  }

  private clear(): void {
    this.container.clear();
    this.component = undefined;
    this.view = undefined;
  }
}

/** Whether a function chooses the component; the framework knows its types, whatever their names. */
function isChooser(
  component: ComponentChoice | ComponentChooser | undefined,
): component is ComponentChooser {
  return typeof component === 'function' && !reflectComponentType(component as Type<unknown>);
}

function isSameId(first: string | undefined, second: string): boolean {
  return first?.toLowerCase() === second.toLowerCase();
}
