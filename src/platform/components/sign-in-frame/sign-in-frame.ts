import { ChangeDetectionStrategy, Component, Input } from '@angular/core';

/** The page around the steps of a sign-in: a message above, the logo, and a picture where there is room. */
@Component({
  selector: 'ox-sign-in-frame',
  changeDetection: ChangeDetectionStrategy.Eager,
  templateUrl: './sign-in-frame.html',
  styleUrl: './sign-in-frame.scss',
})
export class OxSignInFrame {
  /** Announced when it changes. */
  @Input() statusText = '';
  @Input() tellsOfSuccess = false;
  /** Whether a long message takes up two lines, and scrolls. */
  @Input() isStatusShort = false;
  /** The address of a picture. */
  @Input() logo = 'assets/img/logo.svg';
}
