import type { OxComponentDescriptor } from './property-descriptor';

/** An area of a container in which components are placed. */
export interface OxContainerControl {
  /** The property that holds the area's components. */
  name: string;
  /** A text, or the id of one. */
  displayName: string;
}

/** How the designer treats a component. */
export interface OxComponentBehavior {
  /** Whether it holds other components. */
  container?: boolean;
  /** Whether it does so on the designer's canvas. */
  canvasContainer?: boolean;
  /** Whether it may be as wide as it likes. */
  ignoreCapWidth?: boolean;
  expandable?: boolean;
  excludeFromSearch?: boolean;
  /** The properties that receive the title of a new component. */
  newComponentTitleField?: string[];
  containerControls?: OxContainerControl[];
}

/** A component that the designer offers. */
export interface OxPluginComponent {
  /** Its name in the palette, which leaves out components without one. */
  displayName?: string;
  /** The file name of its icon. */
  imagePath?: string;
  description?: string;
  properties?: OxComponentDescriptor;
  behavior?: OxComponentBehavior;
  /** The key of the component whose place it takes in the palette. */
  override?: string;
}

/** A component of the palette, with its key. */
export interface OxPaletteComponent extends OxPluginComponent {
  ctrlName: string;
}
