import { Subject } from 'rxjs';
import type { Observable } from 'rxjs';
import { isUnsafeKey } from '@platform/core/objects/copy-properties';
import { getObjectProperty, setObjectProperty } from '@platform/core/utils/records';

export interface OxVariableChange {
  name: string;
  value: unknown;
}

const missing = Symbol('missing');

/** Named values that criteria refer to. A dotted name reaches into the records held. */
export class OxVariableSet {
  private readonly variables: Record<string, unknown> = {};
  private readonly changes = new Subject<OxVariableChange>();

  get count(): number {
    return Object.keys(this.variables).length;
  }

  /** Sets a variable and announces it, under another name when one is given. */
  set(name: string, value: unknown, eventName?: string): void {
    if (name.includes('.')) {
      setObjectProperty(this.variables, name, value);
    } else if (!isUnsafeKey(name)) {
      this.variables[name] = value;
    }
    this.changes.next({ name: eventName ?? name, value });
  }

  get<T = unknown>(name: string, defaultValue?: T): T | undefined {
    return getObjectProperty<T>(this.variables, name, defaultValue);
  }

  /** Whether there is such a variable, whatever its value. */
  hasVariable(name: string): boolean {
    return getObjectProperty<unknown>(this.variables, name, missing) !== missing;
  }

  onChange(): Observable<OxVariableChange> {
    return this.changes.asObservable();
  }
}
