/*
 * Draws one icon for a result row, with a color and a spoken name. The row's type and extension
 * lead through `IconUtils` to a key of the picture table, and a key that is not there gets a plain
 * file icon. Picture and name are computed from the same input and follow it when another row is
 * set.
 */
import { Component, computed, input } from '@angular/core';
import { IconUtils } from '@client/data/conversions/icon-utils';
import { EntityIcon } from '@client/data/enums/entity-enums';
import { typeOf } from '@client/data/results/result-row';
import type { ResultRow } from '@client/data/results/result-row';
import { typeNameOf } from './values/dynamic-field-resolver';

/**
 * `icon` is a CSS class of the icon font, and `color` is set as an inline style.
 */
interface Picture {
  icon: string;
  color: string;
}

/**
 * Pictures with a constant of their own are shared by several extensions or, like `other`, used
 * outside the table.
 */
const word: Picture = { icon: 'mdi-file-word', color: '#2b579a' };
const sheet: Picture = { icon: 'mdi-file-excel', color: '#1d6f42' };
const slides: Picture = { icon: 'mdi-file-powerpoint', color: '#b7472a' };
const image: Picture = { icon: 'mdi-file-image', color: '#7a4fa3' };
const text: Picture = { icon: 'mdi-file-document-outline', color: '#566473' };
const mail: Picture = { icon: 'mdi-email-outline', color: '#14628c' };
const code: Picture = { icon: 'mdi-file-code', color: '#566473' };
const other: Picture = { icon: 'mdi-file-outline', color: '#566473' };

/** By the names that `IconUtils` gives. */
const pictures: Readonly<Record<string, Picture>> = {
  [EntityIcon.Folder_Icon]: { icon: 'mdi-folder', color: '#a36a00' },
  [EntityIcon.Inbox_Icon]: { icon: 'mdi-inbox', color: '#14628c' },
  [EntityIcon.Package_icon]: { icon: 'mdi-package-variant-closed', color: '#875300' },
  pdf: { icon: 'mdi-file-pdf-box', color: '#b3261e' },
  zip: { icon: 'mdi-folder-zip', color: '#875300' },
  doc: word,
  docx: word,
  odt: word,
  rtf: word,
  xls: sheet,
  xlsx: sheet,
  ods: sheet,
  csv: sheet,
  ppt: slides,
  pptx: slides,
  odp: slides,
  png: image,
  jpg: image,
  jpeg: image,
  gif: image,
  bmp: image,
  tif: image,
  tiff: image,
  txt: text,
  eml: mail,
  msg: mail,
  htm: code,
  html: code,
  xml: code,
};

/** Shows what a result row is: a kind of file, a folder, an inbox or a package. */
@Component({
  selector: 'app-type-icon',
  template: `<i
    role="img"
    [class]="'item_type_icon mdi ' + picture().icon"
    [style.color]="picture().color"
    [attr.aria-label]="name()"
    [title]="name()"
  ></i>`,
  styles: `
    .item_type_icon {
      font-size: 24px;
      line-height: 1;
    }
  `,
})
export class TypeIcon {
  readonly row = input.required<ResultRow>();

  /**
   * Recomputed when the input receives another row object; a change inside the same object goes
   * unnoticed.
   */
  protected readonly picture = computed(
    () => pictures[IconUtils.getIconType(typeOf(this.row()), this.row().Extension)] ?? other,
  );
  /**
   * Serves as both tooltip and `aria-label`, as the icon itself has no text to read out.
   */
  protected readonly name = computed(() => typeNameOf(this.row()));
}
