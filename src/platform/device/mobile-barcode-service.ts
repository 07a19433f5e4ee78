import { Injectable } from '@angular/core';
import type { OxModel } from '@platform/core/objects/model-object';
import { OxServiceBase } from '@platform/core/objects/service-base';
import { OxSharedService } from '@platform/core/objects/shared-service';
import { containerGlobals } from '@platform/core/start/container';

/** What the scanner has read. A closed scanner has read nothing. */
export interface OxScanResult {
  /** "QR_CODE" for a QR code. */
  format: string;
  text: string;
}

type Scan = (onSuccess: (result: OxScanResult) => void, onError: (message: string) => void) => void;

interface ScannerPlugin {
  plugins?: { barcodeScanner?: { scan: Scan } };
}

/** The code scanner of a phone or tablet. The container calls back outside Angular's zone. */
@Injectable({ providedIn: 'root' })
export class OxMobileBarcodeService extends OxServiceBase {
  constructor(sharedService: OxSharedService) {
    super(sharedService);
  }

  override getDefaultModel(): OxModel {
    return { objectName: 'OxMobileBarcodeService', configKey: 'ox.mobile.barcode' };
  }

  scan(...handlers: Parameters<Scan>): void {
    const { plugins } = (containerGlobals().cordova ?? {}) as ScannerPlugin;
    plugins?.barcodeScanner?.scan(...handlers);
  }
}
