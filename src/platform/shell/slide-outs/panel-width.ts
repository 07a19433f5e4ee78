import { getLayoutValue } from '@platform/components/base/layout-value';
import type { OxLogService } from '@platform/core/log/log-service';
import type { OxSlidingPanelModel } from './sliding-panel-model';

const startWidth = { phone: 200, desktop: 500 };

/**
 * The width of the widest panel in pixels, at most that of the window. It is no number when one of
 * the widths is none; each panel then has its own.
 */
export function calculateMax(
  max: number | undefined,
  list: readonly OxSlidingPanelModel[],
  windowWidth: number,
  log: Pick<OxLogService, 'info'>,
  isMobile: boolean,
): number {
  let widest = max || (isMobile ? startWidth.phone : startWidth.desktop);
  if (widest <= windowWidth && list.length > 0) {
    widest = Math.max(0, ...list.map(({ width }) => Number(width)));
  }
  if (widest > windowWidth) {
    widest = windowWidth;
    log.info(`You overpassed the width of the view, panel resizes to ${widest}`);
  }
  return widest;
}

/** The width at which a panel starts, as CSS. */
export function startingWidth(
  { width }: OxSlidingPanelModel,
  isTop: boolean,
  max: number | undefined,
  isMobile: boolean,
): string {
  // A width of 0 counts as none.
  const wanted = width || (isTop && max) || (isMobile ? '90vw' : 500);
  return getLayoutValue(wanted);
}
