interface ModelOwner {
  getModel(): Record<string, unknown>;
}

/**
 * Keeps a property in the component's model under the same name, so that an input and the owner of
 * the model change one value. Place it behind `@Input()`.
 */
export function ModelField(): PropertyDecorator {
  return (prototype, key) => {
    const field = key as string;
    Object.defineProperty(prototype, key, {
      configurable: true,
      enumerable: true,
      get(this: ModelOwner): unknown {
        return this.getModel()[field];
      },
      set(this: ModelOwner, value: unknown) {
        this.getModel()[field] = value;
      },
    });
  };
}
