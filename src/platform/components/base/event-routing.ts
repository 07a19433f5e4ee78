import { EventEmitter } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import type { OxComponentEventArgs } from './component-model';

interface EventOwner {
  readonly oxOnEvent: { emit(args: unknown): void };
}

/**
 * Gives an event to exactly one handler, the first that exists of the model's function of that name,
 * the model's `oxOnComponentEvent`, the owner's output of that name and `oxOnEvent`.
 */
export function routeEvent(owner: EventOwner, args: OxComponentEventArgs<OxModel>): void {
  const { eventId, model } = args;
  const handlers = model as Record<string, unknown>;
  const handler = [handlers[eventId], handlers['oxOnComponentEvent']].find(
    (candidate) => typeof candidate === 'function',
  );
  if (handler) {
    handler.call(model, args);
  } else {
    (outputOf(owner, eventId) ?? owner.oxOnEvent).emit(args);
  }
}

export function outputOf(owner: object, name: string): EventEmitter<unknown> | undefined {
  const output = (owner as Record<string, unknown>)[name];
  return output instanceof EventEmitter ? output : undefined;
}
