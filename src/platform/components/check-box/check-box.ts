/*
 * Shows a value as a native check box and turns taps into new values. The state last drawn is kept
 * in the input's `data-state`, and a tap on a box with three states moves on from there. Values
 * from outside take the way through `showValue` to the same drawing method, which also keeps the
 * model's `indeterminate` flag in step. The conversions to and from a bound column treat null as
 * the undecided value and leave the rest to the base class.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  ViewEncapsulation,
} from '@angular/core';
import type { OxModelChangeKind } from '@platform/core/enums/control-enums';
import { ModelField } from '../base/model-field';
import { OxTrueValueComponent } from '../base/true-value-component';
import type { OxTrueValueModel } from '../base/true-value-component';
import { provideValueAccessor } from '../base/value-accessor';

/**
 * The values are written to the input's `data-state` and read back from it.
 */
export enum OxCheckBoxState {
  Checked = 'checked',
  UnChecked = 'unchecked',
  Indeterminate = 'indeterminate',
}

export interface OxCheckBoxModel extends OxTrueValueModel {
  /** Whether the label of a checked box is bold. */
  highlightSelected?: boolean;
  /** Whether the box has a third, undecided state, whose value is null. */
  threeState?: boolean;
  indeterminate?: boolean;
}

/** A check box with two states, or with three. */
@Component({
  selector: 'ox-check-box',
  changeDetection: ChangeDetectionStrategy.Eager,
  encapsulation: ViewEncapsulation.None,
  providers: [provideValueAccessor(() => OxCheckBox)],
  templateUrl: './check-box.html',
  styleUrls: ['./check-control.scss', './check-box.scss'],
})
export class OxCheckBox extends OxTrueValueComponent<OxCheckBoxModel> {
  @Input() @ModelField() highlightSelected?: boolean;

  @Output() readonly indeterminateChange = new EventEmitter<boolean>();

  /**
   * Undefined until the view has been created; until then the drawing methods return their value
   * but draw nothing.
   */
  @ViewChild('oxComponentFocusElement') inputCheckbox?: ElementRef<HTMLInputElement>;

  @Input()
  get threeState(): boolean | undefined {
    return this.objectModel.threeState;
  }

  set threeState(threeState: boolean | undefined) {
    if (threeState) {
      // Gives the flag a definite value without an event. Left undefined, it would differ from
      // false at the first drawing and raise `indeterminateChange` for no change.
      this.objectModel.indeterminate ??= false;
    }
    this.objectModel.threeState = threeState;
  }

  @Input()
  get indeterminate(): boolean | undefined {
    return this.objectModel.indeterminate;
  }

  set indeterminate(indeterminate: boolean | undefined) {
    // Only a box with three states can be undecided, so turning the flag on turns the third state
    // on as well. Turning it off leaves `threeState` alone.
    if (indeterminate && !this.threeState) {
      this.threeState = true;
    }
    this.objectModel.indeterminate = indeterminate;
    const input = this.inputCheckbox?.nativeElement;
    // Before the view exists the flag is only stored, without an event; `ngAfterViewInit` draws it
    // later.
    if (input) {
      input.indeterminate = !!indeterminate;
      this.indeterminateChange.emit(!!indeterminate);
    }
  }

  override getDefaultModel(): Partial<OxCheckBoxModel> {
    return {
      ...super.getDefaultModel(),
      objectName: 'OxCheckBox',
      configKey: 'ox-check-box',
      labelText: '',
      updateOn: 'change',
      disabled: false,
      value: false,
      highlightSelected: false,
      threeState: false,
    };
  }

  override ngOnInit(): void {
    super.ngOnInit();
    // The model may carry the flag without its setter having run, and the third state must be on
    // before the first drawing.
    if (this.indeterminate) {
      this.threeState = true;
    }
  }

  override ngAfterViewInit(): void {
    super.ngAfterViewInit();
    // The flag goes before the value here. With the default value false, `showValue` would draw
    // the box unchecked and reset the flag.
    if (this.threeState && this.indeterminate) {
      this.setIndeterminate();
    } else {
      this.showValue();
    }
  }

  override onModelValueChange(
    key: string,
    current: unknown,
    previous: unknown,
    kind: OxModelChangeKind,
  ): void {
    super.onModelValueChange(key, current, previous, kind);
    // Brings `data-state` in line with a flag that was set in the model. This ends after one
    // round, because `showState` sets the flag only if it differs.
    if (key === 'indeterminate' && current) {
      this.setIndeterminate();
    }
  }

  // The states

  getCurrentState(): OxCheckBoxState | undefined {
    // The input's own `checked` and `indeterminate` are no help after a tap, since the browser has
    // changed them by then. This attribute still names the state before the tap.
    return this.inputCheckbox?.nativeElement.dataset['state'] as OxCheckBoxState | undefined;
  }

  /** Moves a three-state box on from the given state, and takes the new value unless told not to. */
  setState(state: OxCheckBoxState | undefined, assign = true): void {
    // Does nothing for a box with two states. Otherwise unchecked leads to undecided (null),
    // undecided to checked (true), and checked or an unknown state to unchecked (false).
    if (!this.threeState) {
      return;
    }
    let value: boolean | null;
    if (state === OxCheckBoxState.UnChecked) {
      value = this.setIndeterminate();
    } else if (state === OxCheckBoxState.Indeterminate) {
      value = this.setChecked();
    } else {
      value = this.setUnChecked();
    }
    if (assign) {
      this.value = value;
    }
  }

  /** Shows a value: true and false are what they say, anything else is undecided. */
  setDefaultState(value: unknown): void {
    if (value === true) {
      this.setChecked();
    } else if (value === false) {
      this.setUnChecked();
    } else {
      this.setIndeterminate();
    }
  }

  setChecked(): true {
    this.showState(OxCheckBoxState.Checked);
    return true;
  }

  setUnChecked(): false {
    this.showState(OxCheckBoxState.UnChecked);
    return false;
  }

  setIndeterminate(): null {
    this.showState(OxCheckBoxState.Indeterminate);
    return null;
  }

  private showState(state: OxCheckBoxState): void {
    const input = this.inputCheckbox?.nativeElement;
    if (!input) {
      return;
    }
    // A box with two states never looks undecided; asked to, it is drawn with neither mark.
    const isIndeterminate = !!this.threeState && state === OxCheckBoxState.Indeterminate;
    input.dataset['state'] = state;
    input.checked = state === OxCheckBoxState.Checked;
    // The browser clears this flag by itself when the user taps the box.
    input.indeterminate = isIndeterminate;
    // Goes through the setter so that `indeterminateChange` is raised, and only on a difference,
    // so that setter and drawing don't call each other endlessly.
    if (this.threeState && this.indeterminate !== isIndeterminate) {
      this.indeterminate = isIndeterminate;
    }
  }

  // Values

  protected modelChange(isChecked: boolean): void {
    // With three states the browser's checked flag can't tell the next state, so it is ignored and
    // the stored state decides.
    if (this.threeState) {
      this.setState(this.getCurrentState());
    } else {
      this.value = isChecked;
    }
  }

  protected override showValue(): void {
    // Two states have no room for null or undefined, which become false here; with three states
    // they stay and show as undecided.
    this.setDefaultState(this.threeState ? this.newestValue : !!this.newestValue);
  }

  protected override vGetValueForBinding(value: unknown): unknown {
    // With three states anything but true or false is written as null, never as the base class
    // would convert it.
    return this.threeState && typeof value !== 'boolean' ? null : super.vGetValueForBinding(value);
  }

  protected override valueFromColumn(value: unknown): unknown {
    // Narrower than the way out: only an empty column is undecided, while a value such as 'Y'
    // still has to be translated by the base class.
    const isUndecided = this.threeState && (value === null || value === undefined);
    return isUndecided ? null : super.valueFromColumn(value);
  }

  // Events

  protected onChangeEvent(event: Event): void {
    // Handlers of the event read the form, which must hold the new value by then.
    this.modelChange(this.getValueFromChangeEvent(event));
    this.oxEventHandler('oxOnValueChange', event);
  }
}
