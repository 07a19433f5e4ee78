import type { AppCommunicatorMessage } from '../communicator/app-communicator-message';

/** The activities of extensions. Those that the platform doesn't use are free for applications. */
export enum OxExtensionMethod {
  getExtension = 'getExtension',
  setExtension = 'setExtension',
  getWidget = 'getWidget',
  setWidget = 'setWidget',
  setWidgets = 'setWidgets',
  getComponent = 'getComponent',
  setComponent = 'setComponent',
  setWidgetProperty = 'setWidgetProperty',
  getCapability = 'getCapability',
  setCapability = 'setCapability',
  registerCapability = 'registerCapability',
}

/** What the platform can do for an embedded widget that declares it. */
export enum OxCapabilityId {
  /** Finds the widget's address in the widget registry. */
  IResolveUrl = 'IResolveUrl',
  /** Exchanges messages with the widget. */
  IAppCommunicate = 'IAppCommunicate',
  /** The widget wants to be reached over the broadcast channel. */
  IUseBroadcastChannel = 'IUseBroadcastChannel',
  /** Tells the widget of values in data views. */
  IBroadcastSubscribe = 'IBroadcastSubscribe',
  /** Keeps the widget's address up to date with values in data views. */
  IInterpolateUrl = 'IInterpolateUrl',
}

export interface OxCapability<TModel = unknown> {
  id: OxCapabilityId;
  model?: TModel;
}

/** What the capability activities are performed with; handlers answer in the capability's model. */
export interface OxCapabilityArguments<TModel = unknown> {
  capability: OxCapability<TModel>;
  /** Answers the arguments, at once, by promise or by stream. */
  handler?: (args: OxCapabilityArguments<TModel>) => unknown;
}

export enum OxAppCommunicateRequestType {
  CreateChannel = 'CreateChannel',
  PostMessage = 'PostMessage',
  BroadcastMessage = 'BroadcastMessage',
  UseBroadcastChannel = 'UseBroadcastChannel',
}

/** The model of `IAppCommunicate`. */
export interface OxAppCommunicateRequest {
  requestType: OxAppCommunicateRequestType;
  channelId?: string;
  /** The widget's address, which gets the parameters that its end of the channel needs. */
  urlToUpdate?: string;
  actionMessage?: AppCommunicatorMessage;
}

/** A column that a widget follows. */
export interface OxBindingSubscriber {
  /** The column, as "view.column" or "[view].[column]". */
  publisher: string;
  /** The widget's own name for it. */
  subscriber?: string;
  condition?: unknown;
}

export interface OxBindingPublisher extends OxBindingSubscriber {
  value?: unknown;
}

/** The model of `IBroadcastSubscribe` and `IInterpolateUrl`. */
export interface OxBroadcastSubscribeModel {
  /** The widget's identity, in any letter case. */
  id: string;
  subscribers?: OxBindingSubscriber[];
  /** The columns published so far with their values; the platform fills them in. */
  publishers?: OxBindingPublisher[];
  channelId?: string;
  /** The address with a binding between "{" and "}" wherever a value belongs. */
  url?: string;
}
