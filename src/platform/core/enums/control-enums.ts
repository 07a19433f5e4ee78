/** Who set a state property of a component; the lowest number that differs from the default wins. */
export enum OxStateSource {
  control = 0,
  extended = 1,
  keyField = 2,
  rowRuleDisableRow = 3,
  rowRule = 4,
}

export enum OxStateProperty {
  disabled = 'disabled',
  hidden = 'hidden',
  labeltext = 'labeltext',
  readonly = 'readonly',
  required = 'required',
  status = 'status',
}

/** The host CSS class of a component. */
export enum OxComponentKind {
  Default = 'ox-component',
  Container = 'ox-container',
  Composite = 'ox-composite',
}

/** How a component was created. */
export enum OxComponentCreationContext {
  Standard = 'standard',
  Lumvex = 'lum-vex',
}

/** The life-cycle events that components broadcast, named by the framework hook that raises them. */
export enum OxLifeCycleStage {
  Constructor = 'constructor',
  OnInit = 'ngOnInit',
  AfterViewInit = 'ngAfterViewInit',
  OnDestroy = 'ngOnDestroy',
}

export enum OxModelChangeKind {
  added = 'added',
  modified = 'modified',
  removed = 'removed',
}

/** Delimiters of multi-value texts: Tilde joins values, Quote the fields of one value. */
export enum OxMultiValueDelimiter {
  Tilde = '~',
  Comma = ',',
  Quote = '`',
  Space = ' ',
}

export enum OxOrientation {
  Horizontal = 'horizontal',
  Vertical = 'vertical',
}

/** Where a text stands in its column, and a popup at its anchor. */
export enum OxTextAlign {
  Left = 'left',
  Right = 'right',
  Center = 'center',
}

export enum OxTextStyle {
  h1 = 'h1',
  h2 = 'h2',
  h3 = 'h3',
  normal = 'normal',
}

/** The values of on/off attributes of text inputs. */
export enum OxToggle {
  On = 'on',
  Off = 'off',
}

export enum OxButtonType {
  Reset = 'reset',
  Submit = 'submit',
  Button = 'button',
}

/** The size class of a button. */
export enum OxButtonSize {
  Small = 'ox-btn-size-small',
  Medium = 'ox-btn-size-medium',
  Regular = 'ox-btn-size-regular',
  Custom = 'ox-btn-size-custom',
}

/** The style of a button; slide-out panels order their footer buttons by it. */
export enum OxButtonStyle {
  Primary = 0,
  Secondary = 1,
  Outline = 2,
  Toggle = 3,
  Done = 4,
}

export enum IOxSelectionListMode {
  Single = 'Single',
  Dual = 'Dual',
  Panel = 'Panel',
  SingleSelect = 'SingleSelect',
  NoneOrSingleSelect = 'NoneOrSingleSelect',
}

export enum OxPanelCardToolId {
  EXPAND_TO_VIEW = 'expandToViewTool',
}

/** The kinds of editors for the properties of a control and for the columns of a view. */
export enum OxPropertyEditorType {
  auto = 0,
  string = 1,
  multiline = 2,
  number = 3,
  boolean = 4,
  date = 5,
  time = 6,
  oxBinding = 7,
  oxBindingInterpolate = 8,
  stringArray = 9,
  json = 10,
  restParam = 11,
  cSharp = 12,
  datetime = 13,
  button = 14,
}
