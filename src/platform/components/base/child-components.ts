import type { OxObjectManager } from '@platform/core/objects/object-manager';
import type { OxAnyComponent } from './component-model';

/**
 * The live components below a host's first child, in document order; those inside another one only
 * when nested ones are asked for.
 */
export function findComponentsBelow(
  host: Element,
  objectManager: OxObjectManager,
  includeNested: boolean,
): OxAnyComponent[] {
  const elements = Array.from(host.firstElementChild?.querySelectorAll('.ox-component') ?? []);
  const isNested = (element: Element) =>
    elements.some((other) => other !== element && other.contains(element));
  return elements
    .filter((element) => includeNested || !isNested(element))
    .map((element) => objectManager.findComponentByObjectId(element.getAttribute('ox-object-id')))
    .filter((component) => component !== undefined) as unknown as OxAnyComponent[];
}
