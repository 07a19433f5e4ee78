import { OxBindingService } from '@platform/data/binding/binding-service';
import { dataLayer } from '@platform/data/data-layer';
import { OxViewChangeState } from '@platform/data/views/view-change';
import { splitBindings } from './page-tree';

const dataViewChange = 'data-view-change';

/**
 * Makes the data of a page current, and tells whether that was allowed. A change that can't start,
 * since another one is being decided, counts as refused.
 */
export function openPageBinding(
  oxBinding: string | undefined,
  done: (isAllowed: boolean) => void,
): void {
  const { model } = dataLayer;
  const isWaiting = () => !!model?.hasUIChangeEvent(dataViewChange);
  let isStarted = false;
  if (!isWaiting()) {
    const [binding] = splitBindings(oxBinding);
    model?.setCurrentBinding(
      OxBindingService.parseBinding(binding),
      undefined,
      undefined,
      (state) => {
        isStarted = true;
        if (state !== OxViewChangeState.Started) {
          done(state !== OxViewChangeState.Cancelled);
        }
      },
    );
    isStarted ||= isWaiting();
  }
  if (!isStarted) {
    done(false);
  }
}

/**
 * Acts once the data of a page is current, unless that is refused. A page without data asks nobody. When
 * the page itself is refused later, the action makes the former data current again by `goBack`.
 */
export function whenPageOpens(
  oxBinding: string | undefined,
  action: (goBack: () => void) => void,
): void {
  const goBack = rememberBinding();
  if (oxBinding) {
    openPageBinding(oxBinding, (isAllowed) => isAllowed && action(goBack));
  } else {
    action(goBack);
  }
}

/** Returns how to make the present binding current again after a page that was opened in vain. */
export function rememberBinding(): () => void {
  const { model } = dataLayer;
  const formerBinding = model?.currentBinding;
  return () => {
    // Unless the user has moved on from that page.
    if (model?.previousBinding === formerBinding) {
      model?.setCurrentBinding(formerBinding);
    }
  };
}
