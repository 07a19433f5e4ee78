/*
 * Turns a component's descriptor into a form. Each sheet registers a data view with one row, named
 * after the sheet, and the editors bind to its columns. A change passes the descriptor's check,
 * then reaches the descriptor's listener, the model and at last the "changed" output. A property
 * that describes an object gets a sheet of its own inside this one, which edits the nested object
 * in place and reports upwards.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  Input,
  Output,
  inject,
} from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { OxTemplateOutlet } from '@platform/components/factories/template-outlet';
import type { OxTemplateOutletSource } from '@platform/components/factories/template-outlet';
import { OxButtonStyle, OxPropertyEditorType as kinds } from '@platform/core/enums/control-enums';
import { OxDataViewModelService } from '@platform/data/data-view-model-service';
import type {
  OxComponentDescriptor,
  OxPropertyChange,
  OxPropertyDescriptor,
} from '@platform/extras/designer/property-descriptor';

interface SheetEntry {
  name: string;
  property: OxPropertyDescriptor;
  /**
   * Missing where "nested" is set; the template shows one or the other.
   */
  editor?: OxTemplateOutletSource;
  /** Describes the object, or the first one in the list, that the property holds. */
  nested?: { descriptor: OxComponentDescriptor; model: Record<string, unknown> };
}

/**
 * The record type makes the compiler demand an entry for each kind, so a new kind can't be
 * forgotten here.
 */
const editors: Record<kinds, string> = {
  [kinds.auto]: 'OxComboBox',
  [kinds.string]: 'OxTextBox',
  [kinds.multiline]: 'OxTextArea',
  [kinds.number]: 'OxNumericBox',
  [kinds.boolean]: 'OxCheckBox',
  [kinds.date]: 'OxDatePicker',
  [kinds.time]: 'OxTimePicker',
  [kinds.oxBinding]: 'OxTextBox',
  [kinds.oxBindingInterpolate]: 'OxTextBox',
  [kinds.stringArray]: 'OxTextBox',
  [kinds.json]: 'OxJsonEditor',
  [kinds.restParam]: 'OxTextBox',
  [kinds.cSharp]: 'OxCSharpEditor',
  [kinds.datetime]: 'OxDateTimePicker',
  [kinds.button]: 'OxButton',
};

/** A data view of one row, whose columns are the properties of a component. */
@Component({
  selector: 'app-test-property-sheet',
  changeDetection: ChangeDetectionStrategy.Eager,
  imports: [OxTemplateOutlet],
  template: `
    @for (entry of entries; track entry.name) {
      <div [title]="entry.property.tooltip ?? ''">
        @if (entry.nested) {
          <fieldset>
            <legend>{{ entry.property.labelText }}</legend>
            <app-test-property-sheet
              [name]="name + '-' + entry.name"
              [descriptor]="entry.nested.descriptor"
              [model]="entry.nested.model"
              (changed)="keepNested(entry)"
            />
          </fieldset>
        } @else {
          <ng-container [oxTemplateOutlet]="entry.editor" />
        }
      </div>
    }
  `,
  styles: `
    fieldset {
      margin: 8px 0;
      border: 1px solid var(--ox-color-border);
    }
  `,
})
export class TestPropertySheet implements OnInit, OnDestroy {
  /**
   * Names the data view, so it must be unique among the sheets on the page. A property "axis" in
   * the sheet "chart" gets the nested sheet "chart-axis", with bindings such as "chart-axis.min".
   */
  @Input({ required: true }) name!: string;
  @Input({ required: true }) descriptor!: OxComponentDescriptor;
  /** Receives what users enter. */
  @Input({ required: true }) model!: Record<string, unknown>;
  @Output() readonly changed = new EventEmitter<void>();

  protected entries: SheetEntry[] = [];
  private readonly dataModel = inject(OxDataViewModelService);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    const properties = Object.entries(this.descriptor.propertyModel);
    for (const [name, { defaultValue }] of properties) {
      // Writes defaults into the caller's own object. They replace null and undefined, while
      // false, 0 and an empty text are kept.
      this.model[name] ??= defaultValue;
    }
    // A property without a value becomes null rather than undefined, so the row has a column for
    // each property.
    const row = properties.map(([name]) => [name, this.model[name] ?? null]);
    // The spread comes last, so a property named "stacked" would win over the false given here.
    const sheet = this.dataModel.add(this.name, [{ stacked: false, ...Object.fromEntries(row) }]);
    sheet.rules.set(...(this.descriptor.rowRules ?? []));
    const { table } = sheet;
    const tell = (change: { column: string; value: unknown; row: number }): OxPropertyChange => ({
      ...change,
      dataTable: table,
    });
    // A change is refused when propertyChanging returns exactly true. A descriptor without that
    // function, or one that returns nothing, lets all changes pass.
    table.onColumnChanging((change) => this.descriptor.propertyChanging?.(tell(change)) !== true);
    table.onColumnChange().subscribe((change) => {
      // Called before the model is updated, so a listener that reads the model at once still finds
      // the old value there; the new one is in the change.
      this.descriptor.propertyChanged?.(tell(change)).subscribe();
      const { column, value } = change;
      const isList = this.descriptor.propertyModel[column]?.editorType === kinds.stringArray;
      // The text box holds a list as one text: "a,b" becomes the entries "a" and "b", and spaces
      // around a comma stay. For other kinds null turns into undefined, the reverse of what was
      // done for the row.
      this.model[column] = isList ? String(value).split(',') : (value ?? undefined);
      this.changed.emit();
    });
    // Runs after the listeners are attached, so changes that it makes to the table reach the model
    // as well.
    this.descriptor.initialize?.();
    this.entries = properties
      .filter(([, { hidden }]) => !hidden)
      .map(([name, property]) => this.describe(name, property));
  }

  ngOnDestroy(): void {
    // Frees the name for a later sheet. It relies on the name being the same as at the start.
    this.dataModel.remove(this.name);
  }

  /** Gives the model an object that users have begun to describe. */
  protected keepNested({ name, property, nested }: SheetEntry): void {
    // An object that the model already has is kept, since the nested sheet has edited it in place.
    // A new one is stored now, within a list if the descriptor stands in a list.
    this.model[name] ??= Array.isArray(property.editorType) ? [nested!.model] : nested!.model;
    this.changed.emit();
  }

  private describe(name: string, property: OxPropertyDescriptor): SheetEntry {
    // A list of kinds counts by its first entry, and flat() lets a single kind pass through the
    // same line.
    const [kind] = [property.editorType].flat();
    if (typeof kind === 'object') {
      // Without a value the nested sheet works on a new object that the model doesn't hold yet.
      // Defaults alone don't add it; the first change does, through keepNested.
      const [model = {}] = [this.model[name]].flat() as Record<string, unknown>[];
      return { name, property, nested: { descriptor: kind, model } };
    }
    const { labelText, category, required, icon, threeState, fillCombo } = property;
    const editor: Record<string, unknown> = {
      labelText: labelText ?? category,
      oxBinding: `${this.name}.${name}`,
      required,
    };
    if (kind === kinds.auto) {
      Object.assign(editor, { textField: 'text', valueField: 'value', data: listValues(property) });
      // The values may arrive after the editor has been handed to the outlet, so they are written
      // into the same object instead of a new one. The inner stream may go on for long and ends
      // with the sheet; it needs the DestroyRef because this code runs outside an injection
      // context.
      fillCombo?.().subscribe(({ dataSource, ...combo }) => {
        Object.assign(editor, combo);
        dataSource
          .pipe(takeUntilDestroyed(this.destroyRef))
          .subscribe((data) => (editor['data'] = data));
      });
    } else if (kind === kinds.boolean) {
      editor['threeState'] = threeState;
    } else if (kind === kinds.button) {
      Object.assign(editor, { icon, buttonStyle: OxButtonStyle.Outline });
    }
    return { name, property, editor: { component: editors[kind], componentModel: editor } };
  }
}

/** The fixed values of a property, or the members of its enumeration. */
function listValues({ data, enum: members = {} }: OxPropertyDescriptor): object[] {
  // Fixed values win over an enumeration, and a property with neither gives an empty list. An
  // enumeration with Low = 0 also has the key "0", which is dropped, so there is one entry with
  // the text "Low" and the value 0.
  return data
    ? data.map((value) => ({ text: value, value }))
    : Object.entries(members)
        // Enumerations of numbers also lead from each number to its name.
        .filter(([text]) => Number.isNaN(Number(text)))
        .map(([text, value]) => ({ text, value }));
}
