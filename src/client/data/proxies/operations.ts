import type { DataStoreKeys } from '@client/data/constants/data-store-keys';
import type { Operation } from '@client/data/proxies/service-proxy';
import { awaitOverride } from '@client/data/server/overridable-exception';
import type { InvokeOptions } from '@client/data/server/rest-base-service';

/** The server must not do the work twice, so the call is never sent again by itself. */
export const once: InvokeOptions = { runOnce: true };

/** Texts that look like a date stay as they came: the answer has no dates, or goes back whole. */
export const keepTexts: InvokeOptions = { keepsDateTexts: true };

/** Calls the server and leaves the data store alone. */
export function post<Request = void, Answer = unknown>(
  operation: string,
  options?: InvokeOptions,
): Operation<Request, Answer> {
  return (proxy, request) => proxy.call(operation, request, options as InvokeOptions<Answer>);
}

/** Answers from the store, in whatever form the value has; nothing when none is stored. */
export function stored<Answer>(key: DataStoreKeys): Operation<void, Answer | undefined> {
  return (proxy) => proxy.dataStore.lookUp<Answer>(key);
}

/** Answers from the store with full records; null when it has none, or only short ones. */
export function storedInFull<Answer>(
  key: DataStoreKeys,
): Operation<void, Answer | null | undefined> {
  return (proxy) => proxy.dataStore.getData<Answer>(key);
}

/** Answers from the store, and calls the server only for a value that it lacks. */
export function loaded<Answer>(
  operation: string,
  key: DataStoreKeys,
  options: { slim?: boolean; force?: boolean } = {},
): Operation<void, Answer | null | undefined> {
  return (proxy) =>
    proxy.dataStore.getData(key, { ...options, loader: () => proxy.call<Answer>(operation) });
}

/** Calls the server and merges its answer into the stored list, also when the user has to insist. */
export function merged<Request, Answer>(
  operation: string,
  key: DataStoreKeys,
  options?: InvokeOptions,
): Operation<Request, Answer> {
  return (proxy, request) =>
    proxy.dataStore.createItem(key, () =>
      proxy.call(operation, request, options as InvokeOptions<Answer>).pipe(awaitOverride()),
    );
}

/**
 * Sends a change and merges what was sent into the stored list, unless the server refuses it. The user may
 * insist on it.
 */
export function saved<Request>(operation: string, key: DataStoreKeys): Operation<Request, unknown> {
  return (proxy, request) =>
    proxy.dataStore.updateItem(key, request, () =>
      proxy.call(operation, request).pipe(awaitOverride()),
    );
}

/**
 * Deletes by id on the server, and then in the stored list, unless the server refuses it. The user may
 * insist on it.
 */
export function removed(
  operation: string,
  key: DataStoreKeys,
  options?: InvokeOptions,
): Operation<string, unknown> {
  return (proxy, id) =>
    proxy.dataStore.deleteItem(key, id, () =>
      proxy.call(operation, id, options).pipe(awaitOverride()),
    );
}
