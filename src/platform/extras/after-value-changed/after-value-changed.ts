import { Directive, EventEmitter, Input, Output } from '@angular/core';
import type { OnDestroy, OnInit } from '@angular/core';
import { Subject, debounceTime, distinctUntilChanged } from 'rxjs';
import type { Subscription } from 'rxjs';
import type { OxComponentEventArgs } from '@platform/components/base/component-model';

/** Tells the last of a burst of changes of a value control, once they rest. */
@Directive({
  selector: '[oxAfterValueChanged]',
  host: { '(oxOnValueChange)': 'hear($event)' },
})
export class OxAfterValueChangedDirective implements OnInit, OnDestroy {
  /** How long they must rest, in milliseconds. */
  @Input() valueChangeDelay = 500;
  @Output() readonly oxAfterValueChanged = new EventEmitter<OxComponentEventArgs>();

  private readonly changes = new Subject<OxComponentEventArgs>();
  private subscription?: Subscription;

  ngOnInit(): void {
    this.subscription = this.changes
      .pipe(debounceTime(this.valueChangeDelay), distinctUntilChanged())
      .subscribe(this.oxAfterValueChanged);
  }

  /** The event is that of the control, not one of its element. */
  protected hear(event: unknown): void {
    this.changes.next(event as OxComponentEventArgs);
  }

  ngOnDestroy(): void {
    this.subscription?.unsubscribe();
  }
}
