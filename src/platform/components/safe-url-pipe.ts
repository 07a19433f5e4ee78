import { Pipe, inject } from '@angular/core';
import type { PipeTransform } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import type { SafeResourceUrl } from '@angular/platform-browser';
import { runsScript } from '@platform/core/utils/addresses';

/** Lets a frame show any page, but run no script of ours. Each address is trusted once, or the frame would reload. */
@Pipe({ name: 'oxSafeUrlPipe' })
export class OxSafeUrlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string): SafeResourceUrl {
    return this.sanitizer.bypassSecurityTrustResourceUrl(runsScript(address) ? '' : address);
  }
}
