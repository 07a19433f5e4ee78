import { ElementRef } from '@angular/core';
import type { OxAnyComponent, OxComponentModel } from './component-model';
import type { OxComponentSharedService } from './component-shared-service';

/** An inner control that can take the focus. */
export interface Focusable {
  focus?(): void;
  setFocus?(flag?: boolean): void;
}

/** Asks on the bus for the focus of a component. */
export interface FocusRequest {
  oxBinding?: string;
  id?: string;
}

/** Whether a request means the component with this model. */
export function isFocusMeant(
  { id, oxBinding }: OxComponentModel & { oxBinding?: string },
  request: FocusRequest | undefined,
): boolean {
  const isBindingMeant =
    !!request?.oxBinding && request.oxBinding.toLowerCase() === oxBinding?.toLowerCase();
  return isBindingMeant || (!!request?.id && request.id === id);
}

/** Focuses what the component's template marks for it, else the inner control. */
export function focusInnerControl(component: OxAnyComponent, flag?: boolean): void {
  releaseLeftGridCell(component.oxComponentShared);
  const target = component.oxComponentFocusElement ?? component.baseControl;
  if (target instanceof ElementRef) {
    (target.nativeElement as HTMLElement).focus();
  } else if (target !== component) {
    if (target.setFocus) {
      target.setFocus(flag);
    } else {
      target.focus?.();
    }
  }
}

/** A grid's cell leaves the tab order once the focus has left its editor. */
function releaseLeftGridCell(shared: OxComponentSharedService): void {
  const current = shared.getCurrentComponent();
  if (current?.getModel().isEmbeddedOnGrid) {
    const cell = current.elementReference.nativeElement.closest('td');
    setTimeout(() => cell?.setAttribute('tabIndex', '-1'));
  }
}

/** Focuses a component that has just been drawn, when its model asks for that. */
export function focusAutomatically(component: OxAnyComponent): void {
  const model: OxComponentModel = component.getModel();
  const isWanted = model.autoFocus || model.autoFocusAfterBinding;
  const { viewService } = component.oxComponentShared;
  if (!isWanted || !viewService?.isFocusable(component.elementReference.nativeElement)) {
    return;
  }
  if (model.autoFocusAfterBinding) {
    component.setFocus();
    if (model.textValueAfterBinding) {
      component.setText(model.textValueAfterBinding);
    } else {
      findInput(component)?.select();
    }
    delete model.autoFocusAfterBinding;
    delete model.textValueAfterBinding;
  }
  if (model.autoFocus) {
    setTimeout(() => !component.ngDestroyCompleted && component.setFocus());
  }
}

/** The first input inside a component. */
export function findInput(
  component: OxAnyComponent,
): HTMLInputElement | HTMLTextAreaElement | null {
  return component.elementReference.nativeElement.querySelector('input, textarea');
}

/** Focuses a component, and lets the next letter replace the text that stands there. */
export function focusToReplace(component: OxAnyComponent): void {
  component.setFocus();
  findInput(component)?.select();
}
