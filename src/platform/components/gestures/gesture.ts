/*
 * Runs a gesture recognizer on the element and passes its events to a bound output or, without
 * one, to the model's handler of the same name. Whether anyone listens is asked once, after the
 * view is initialised; if nobody does, no recognizer is created, and handlers that come later
 * don't change that. Recognition runs outside Angular's zone and enters it only to call a handler,
 * so movements that nobody handles cause no change detection.
 */
import { Directive, EventEmitter, Input, Output } from '@angular/core';
import type { AfterViewInit } from '@angular/core';
import { OxBaseDirective } from '../base/base-directive';
import type { OxDirectiveModel } from '../base/base-directive';
import type { OxComponentEventArgs, OxComponentEventHandler } from '../base/component-model';
import { GestureRecognizer } from './gesture-recognizer';
import type { OxGestureEvent } from './gesture-recognizer';

export type OxGestureEventArgs = OxComponentEventArgs<OxGestureModel, OxGestureEvent>;

/** The output, or the model's handler, of each gesture event; taps have two, by their count. */
const outputOfGesture = {
  swipeleft: 'oxOnSwipeLeft',
  swiperight: 'oxOnSwipeRight',
  swipeup: 'oxOnSwipeUp',
  swipedown: 'oxOnSwipeDown',
  pinchin: 'oxOnPinchIn',
  pinchout: 'oxOnPinchOut',
  pinchstart: 'oxOnPinchStart',
  pinchend: 'oxOnPinchEnd',
  pinchcancel: 'oxOnPinchCancel',
  pinchmove: 'oxOnPinchMove',
  panstart: 'oxOnPanStart',
  panend: 'oxOnPanEnd',
  panmove: 'oxOnPanMove',
  panleft: 'oxOnPanLeft',
  panright: 'oxOnPanRight',
  panup: 'oxOnPanUp',
  pandown: 'oxOnPanDown',
  press: 'oxOnPress',
  pressup: 'oxOnPressRelease',
  rotatestart: 'oxOnRotateStart',
  rotateend: 'oxOnRotateEnd',
  rotatemove: 'oxOnRotateMove',
  rotatecancel: 'oxOnRotateCancel',
} as const;

/**
 * Taken from the table, so a new entry there also needs an emitter of that name in the class, or
 * the lookup in handlerOf won't compile.
 */
type GestureOutput = (typeof outputOfGesture)[keyof typeof outputOfGesture];
type TapOutput = 'oxOnTap' | 'oxOnDoubleTap';

export interface OxGestureModel
  extends OxDirectiveModel, Partial<Record<GestureOutput | TapOutput, OxComponentEventHandler>> {}

/** Reports the gestures made on its element, by touch or mouse. */
@Directive({ selector: '[oxGesture]' })
export class OxGesture extends OxBaseDirective<OxGestureModel> implements AfterViewInit {
  /**
   * The outputs are looked up by name, so these names must match the values of outputOfGesture.
   */
  @Output() readonly oxOnSwipeLeft = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnSwipeRight = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnSwipeUp = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnSwipeDown = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPinchIn = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPinchOut = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPinchStart = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPinchEnd = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPinchCancel = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPinchMove = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanStart = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanEnd = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanMove = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanLeft = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanRight = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanUp = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPanDown = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPress = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnPressRelease = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnRotateStart = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnRotateEnd = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnRotateMove = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnRotateCancel = new EventEmitter<OxGestureEventArgs>();
  /**
   * Taps aren't in the table, since the recognizer reports them all as "tap" and only their count
   * tells them apart.
   */
  @Output() readonly oxOnTap = new EventEmitter<OxGestureEventArgs>();
  @Output() readonly oxOnDoubleTap = new EventEmitter<OxGestureEventArgs>();

  /**
   * Stays undefined while no gesture had a handler at the start.
   */
  private recognizer?: GestureRecognizer;

  /** The model, which may hold handlers under the names of the outputs. */
  @Input('oxGesture')
  set gestureModel(model: OxGestureModel | '' | null | undefined) {
    // The bare attribute gives an empty string, which must not replace the model.
    if (model) {
      this.setModel(model);
    }
  }

  override getDefaultModel(): OxGestureModel {
    return { objectName: 'OxGesture', configKey: 'ox-gesture' };
  }

  ngAfterViewInit(): void {
    const outputs = [...Object.values(outputOfGesture), 'oxOnTap', 'oxOnDoubleTap'] as const;
    // Leaves the element untouched, its touch action included, when there is nothing to report to.
    if (!outputs.some((output) => this.handlerOf(output))) {
      return;
    }
    const element = this.elementReference.nativeElement;
    // Vertical scrolling stays with the browser; a screen may leave it more.
    element.style.touchAction ||= 'pan-y';
    // The listeners, and the press timer they start, then run outside the zone, so a stream of
    // moves doesn't trigger change detection by itself.
    this.oxComponentShared.zone.runOutsideAngular(() => {
      this.recognizer = new GestureRecognizer(element, (event) => this.report(event));
    });
  }

  override ngOnDestroy(): void {
    // Comes first, so that no gesture or pending press reports to a directive being torn down.
    this.recognizer?.destroy();
    super.ngOnDestroy();
  }

  private report(event: OxGestureEvent): void {
    if (event.type !== 'tap') {
      // Undefined for "pan", which has no entry and which hand therefore drops. For the others the
      // output's name is also the event id.
      const output = outputOfGesture[event.type as keyof typeof outputOfGesture];
      this.hand(output, output, event);
    } else if (event.tapCount === 1) {
      // The first tap is reported at once, without waiting for a second. A double tap therefore
      // calls oxOnTap and then oxOnDoubleTap; a third tap in the row calls neither.
      this.hand('oxOnTap', 'single', event);
    } else if (event.tapCount === 2) {
      this.hand('oxOnDoubleTap', 'double', event);
    }
  }

  private hand(
    output: GestureOutput | TapOutput | undefined,
    eventId: string,
    event: OxGestureEvent,
  ): void {
    // Looked up for each event, so a handler exchanged in the model takes effect with the next
    // one.
    const handler = output && this.handlerOf(output);
    if (handler) {
      this.oxComponentShared.zone.run(() => handler({ eventId, model: this.getModel(), event }));
    }
  }

  private handlerOf(
    output: GestureOutput | TapOutput,
  ): ((args: OxGestureEventArgs) => void) | undefined {
    const emitter = this[output];
    // A bound output wins: the model's handler is used only while nobody is subscribed, so one
    // event never calls both.
    return emitter.observed ? (args) => emitter.emit(args) : this.getModel()[output];
  }
}
