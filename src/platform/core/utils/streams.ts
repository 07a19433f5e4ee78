import { from, isObservable, map, of, take, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import type { OxCancelObject } from '../activities/cancel-object';
import { isCancelObject } from './types';

/** An answer given at once, by promise or by stream. */
export type OxPromise<T> = T | PromiseLike<T> | Observable<T>;

/**
 * Hands an answer on: at once when it is a plain value, else when its promise resolves or its
 * stream delivers the first value. A cancel object goes to `onCancel` when that is given.
 */
export function processOxPromise<T>(
  value: OxPromise<T>,
  onResult: (result: T) => void,
  onError?: (error: unknown) => void,
  onCancel?: (cancel: OxCancelObject) => void,
): void {
  const deliver = (result: T) =>
    onCancel && isCancelObject(result) ? onCancel(result) : onResult(result);
  const answer = toStream(value);
  if (answer) {
    answer.pipe(take(1)).subscribe({ next: deliver, error: (error) => onError?.(error) });
  } else {
    deliver(value as T);
  }
}

/** A stream that delivers one empty value after the given time. */
export function delayObservable(milliseconds: number): Observable<void> {
  return timer(milliseconds).pipe(map(() => undefined));
}

/** The answer as a stream of one value, delivered at once when it is a plain value. */
export function firstAnswer<T>(value: OxPromise<T>): Observable<T> {
  return toStream(value)?.pipe(take(1)) ?? of(value as T);
}

function toStream<T>(value: OxPromise<T>): Observable<T> | undefined {
  if (isObservable(value)) {
    return value as Observable<T>;
  }
  return typeof (value as PromiseLike<T> | null)?.then === 'function'
    ? from(value as PromiseLike<T>)
    : undefined;
}
