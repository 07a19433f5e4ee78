/*
 * Makes up the sample papers that fill an archive, drawing content types, texts, dates and field
 * values from fixed lists. The helpers inside createArchive share one seeded sequence, so an
 * added, removed or moved draw shifts what comes after it. A table of generators by field name
 * supplies the values and also decides which content types can take part. Dates count back from
 * the given time, so they move with it while the draws stay the same.
 */
import { contentTypes, type ContentType } from './content-types.ts';
import { costCentres, customFields } from './fields.ts';
import type { Paper } from './paperwork.ts';
import { customers, employees, suppliers } from './partners.ts';
import { folders } from './places.ts';

// What real titles do to a screen: other scripts, other directions, markup, no blanks, no end.
const subjects = [
  'Auftragsbestätigung für Büromöbel',
  'Devis pour étagères en chêne',
  'Pedido de sillas con tapizado gris',
  'Umowa o dostawę drewna dębowego',
  'Árajánlat tölgyfa asztalokra',
  'Meşe masa siparişi',
  'Hợp đồng mua gỗ sồi',
  'Договор поставки дубовых досок',
  'Προσφορά για δρύινα τραπέζια',
  'オーク材テーブルの見積書',
  '橡木餐桌采购合同',
  '참나무 의자 주문서',
  'عرض أسعار طاولات البلوط',
  'הצעת מחיר לשולחנות אלון',
  'ใบสั่งซื้อเก้าอี้ไม้โอ๊ค',
  'Price list <b>oak & ash</b> "ex works"',
  'Grundstücksverkehrsgenehmigungszuständigkeitsübertragungsverordnung',
  'SCAN_0001_invoice_delivery_note_and_customs_declaration_of_the_same_shipment_do_not_separate',
  'Minutes of the meeting about the move of the upholstery workshop, the new dust extraction, the ' +
    'insurance of the warehouse and who waters the plants while everybody is away',
];

const cities = ['Łódź', 'Reykjavík', 'São Paulo', 'Αθήνα', 'Київ', '京都', 'Zürich', 'حلب'];
/**
 * The entry '.pdf' stands here twice so that it is drawn twice as often; the empty one yields file
 * names without an extension.
 */
const extensions = ['.pdf', '.pdf', '.PDF', '.docx', '.xlsx', '.tif', '.jpg', '.msg', '.txt', ''];
const authors = ['Olivia Hart', 'Priya Nair', 'Jonas Weber', 'Henrik Lund', 'Marie Dubois'];
const day = 86_400_000;

/** Numbers from 0 up to 1 that look random and are the same at each start. */
function createRandom(seed: number): () => number {
  let state = seed;
  return () => {
    // The bitwise or wraps the sum to 32 bits, so the state stays an exact integer however long
    // the sequence runs.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    // The unsigned shift makes a negative number positive; without it the result could fall below
    // 0 and upTo would return negative indexes.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/** Ten years of paper from everywhere, on which values are often missing. */
export function createArchive(count: number, now: Date): Paper[] {
  const random = createRandom(1);
  const upTo = (limit: number) => Math.floor(random() * limit);
  const draw = <T>(list: readonly T[]): T => list[upTo(list.length)]!;
  const isThere = () => random() < 0.8;
  const dateWithin = (days: number) => new Date(now.getTime() - upTo(days) * day);
  // A draw of 123456 becomes 1234.56, and the largest possible amount is 24999.99.
  const amount = () => upTo(2_500_000) / 100;

  // These are functions so that each paper draws its own values. The keys must match the names of
  // the custom fields exactly.
  const values: Record<string, () => Paper['values'][string]> = {
    Supplier: () => draw(suppliers).name,
    Customer: () => draw(customers).name,
    Employee: () => draw(employees),
    'Invoice Number': () => `R-${upTo(1_000_000)}`,
    'Invoice Date': () => dateWithin(3650),
    'Net Amount': amount,
    'Gross Amount': amount,
    'Exchange Rate': () => `${upTo(20)}.${10_000_000_000_000 + upTo(1_000_000_000)}`,
    'Cost Centre': () => draw(costCentres),
    Paid: isThere,
    Pallets: () => upTo(30),
    Weight: () => upTo(90_000) / 10,
    'Shipment Number': () => 120_000_000_000_000_000n + BigInt(upTo(1_000_000_000)),
    'Received At': () => dateWithin(3650),
    'Order Reference': () => `5c1f2a70-0000-4000-8000-${String(upTo(1e9)).padStart(12, '0')}`,
    'Notice Period': () => upTo(12),
    'Valid Until': () => new Date(dateWithin(3650).getTime() + 1000 * day),
    'Personnel Number': () => `P-${String(upTo(10_000)).padStart(4, '0')}`,
  };
  const fieldNames = new Map(contentTypes.map((type) => [type, fieldNamesOf(type)]));
  // Without fields, a type is only for what clients send in; others came after the archive.
  const types = contentTypes.filter((type) => {
    const names = fieldNames.get(type)!;
    // Default has no fields and Quotation has Delivery Terms, for which there is no generator, so
    // neither is drawn.
    return names.length && names.every((name) => values[name]);
  });

  return Array.from({ length: count }, (_, n) => {
    const type = draw(types);
    const subject = draw(subjects);
    const city = draw(cities);
    // The papers numbered 100, 200 and so on get no title; the others end in their number, counted
    // from 1.
    const title = n % 100 === 99 ? '' : `${subject}, ${city} ${n + 1}`;
    const fields = fieldNames.get(type)!.filter(isThere);
    // The properties draw from top to bottom, so reordering them changes the papers. A paper
    // without a folder also spends no draw on choosing one.
    return {
      contentType: type.Name,
      title,
      keywords: isThere() ? city : '',
      fileName: `archive-${n + 1}${draw(extensions)}`,
      folder: isThere() ? draw(folders).Name : undefined,
      author: draw(authors),
      daysAgo: 1 + upTo(3650),
      values: Object.fromEntries(fields.map((name) => [name, values[name]!()])),
      pages: Array.from({ length: 1 + upTo(4) }, (_page, index) =>
        index ? [`Page ${index + 1}`] : [subject, city, 'Alder & Finch Furniture, Lindau'],
      ),
    };
  });
}

/**
 * The names come in the order of customFields, not of the type's own list, and that order decides
 * which draw belongs to which field.
 */
function fieldNamesOf(type: ContentType): string[] {
  const ids = type.DefaultCustomFields.map((field) => field.CustomFieldMetaID);
  return customFields.filter((field) => ids.includes(field.Id)).map((field) => field.Name);
}
