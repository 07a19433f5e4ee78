/*
 * Fixed data on reading and scanning images: the choices on offer and one ready-made scanner
 * profile. The lists of pairs differ in more than the case of their keys: ReadMode has the label
 * in Key and the number in Value, while the Ocr lists have the number in key and the label in
 * value.
 */
import { idOf } from './ids.ts';

/** What the server can read from images. Some lists write their keys small, as clients expect. */
export const recognitionOptions = {
  BarcodeType: ['Code 39', 'Code 128', 'EAN 13', 'QR Code'],
  Enhancement: ['None', 'Moderate', 'Max', 'Auto'],
  ReadMode: [
    { Key: 'Normal', Value: 1 },
    { Key: 'Banded', Value: 2 },
    { Key: 'Spiral', Value: 3 },
  ],
  OcrModules: [
    { key: 0, value: 'Automatic' },
    { key: 1, value: 'Printed text' },
  ],
  OcrCharFilters: [
    { key: 0, value: 'All characters' },
    { key: 1, value: 'Digits' },
  ],
  OcrLanguageCode: 'en-US',
};

/**
 * The barcode type is given by its name in the list above, whereas the enhancement and read mode
 * are numbers. Entries of BarcodeSettings hold their values as text, even a length.
 */
export const scanSettings = [
  {
    Id: idOf('scanSettings', 1),
    Name: 'Invoices, both sides',
    ScannerName: 'Office Scanner',
    AdvancedSettings: null,
    Resolution: 200,
    Color: 0,
    Duplex: true,
    AutoSizeDetection: true,
    PageSize: 'A4',
    Landscape: false,
    Rotation: 0,
    Deskew: true,
    Despeckle: true,
    OnePagePerFile: false,
    RemoveBlankPages: true,
    RemoveBlankSides: true,
    SplitMethod: 1,
    SplitDetectSides: 0,
    BarcodeText: 'SPLIT',
    RemoveBarcodeCoversheet: true,
    BarcodeType: 'Code 128',
    BarcodeEnhancementOption: 0,
    BarcodeReadMode: 0,
    BarcodeBandHeight: 0,
    BarcodeSpiralRadius: 0,
    BarcodeSpiralStepAmt: 0,
    BlankPageMargin: 10,
    BlankPageThreshold: 98,
    DefinedSplitMethodPageCount: 1,
    BarcodeRegionLeft: 0,
    BarcodeRegionTop: 0,
    BarcodeRegionWidth: 0,
    BarcodeRegionHeight: 0,
    BarcodeSettings: [{ Key: 'MinimumLength', Value: '5' }],
  },
];
