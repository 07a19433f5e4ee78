/*
 * Builds the sample data of the navigation test: three tables that refer to each other by number,
 * the tabs, and a flat list of pages. The pages are first written as nested sketches, which are
 * easier to read than rows with parent ids. When the module loads, toRows flattens each sketch
 * below the root page, and the result is exported once, so sketches must be complete before that.
 */
import { OxVirtualPageType } from '@platform/views/navigation/navigation-model';
import type { OxSysPage, OxSysTab } from '@platform/views/navigation/navigation-model';

/**
 * These names come first, so they get the ids 1 to 4, and the generated ones go on with "Customer
 * 5" at id 5.
 */
const firstNames = ['Northern Paper', 'Miller & Sons', 'Harbour Cranes', 'Old Mill Bakery'];

/**
 * There are 200 rows. Ids start at 1 and cities alternate, so id 1 is in Bremen and id 2 in
 * Hamburg.
 */
export const customers = [
  ...firstNames,
  ...Array.from({ length: 196 }, (_, index) => `Customer ${index + 5}`),
].map((name, index) => ({ id: index + 1, name, city: index % 2 ? 'Hamburg' : 'Bremen' }));

/**
 * Customer 1 has the orders 11, 12 and 13, customer 200 has 2001 to 2003. The last digit is the
 * place from 1 to 3, so numbers can't collide; a tenth order for a customer would break that.
 */
export const orders = customers.flatMap((customer) =>
  [1, 2, 3].map((place) => ({
    number: customer.id * 10 + place,
    customer: customer.id,
    date: `2026-0${place}-12`,
    carrier: 'Road',
  })),
);

/**
 * Each order gets three lines with the quantities 5, 10 and 15. The article contains the order
 * number, which makes it unique among all lines.
 */
export const lines = orders.flatMap((order) =>
  ['Paper', 'Ink', 'Staples'].map((article, index) => ({
    order: order.number,
    article: `${article} for ${order.number}`,
    quantity: (index + 1) * 5,
  })),
);

/**
 * The first entry becomes the default tab, so the order of the list matters.
 */
export const tabs: OxSysTab[] = [
  { tabId: 'Customer', tabName: 'Customer', page: 'Customer', oxBinding: 'customers.name' },
  { tabId: 'Order', tabName: 'Order', page: 'Order', oxBinding: 'orders.number' },
  { tabId: 'lines', tabName: 'Order lines', page: 'Line', oxBinding: 'lines.article' },
].map((tab, index) => ({ ...tab, defaultTab: index === 0 }));

/** A page with the pages and cards below it. */
interface PageSketch {
  id: string;
  caption: string;
  title?: string;
  /**
   * Left out, it is taken from the page above.
   */
  binding?: string;
  type?: OxVirtualPageType;
  fields?: OxSysPage['fields'];
  /**
   * The id of the card stack that holds this card; the stack is a sibling in the sketch, not its
   * parent.
   */
  stack?: string;
  below?: PageSketch[];
}

const { Card, CardStack, List } = OxVirtualPageType;

const customerPage: PageSketch = {
  id: 'Customer',
  caption: 'Customer',
  title: 'Customer {customers.name}',
  binding: 'customers.name',
  below: [
    {
      id: 'Address',
      caption: 'Address',
      type: Card,
      binding: 'customers.name',
      fields: [
        { id: 'name', text: 'Name', oxBinding: 'customers.name' },
        { id: 'city', text: 'City', oxBinding: 'customers.city' },
      ],
    },
    { id: 'Orders', caption: 'Orders', title: 'Orders of {customers.name}', below: [] },
    { id: 'Terms', caption: 'Terms of payment', title: 'Terms for {customers.name}' },
  ],
};

const orderPages: PageSketch = {
  id: 'OrderOfCustomer',
  caption: 'Order',
  title: 'Order {orders.number} of {orders.date}',
  binding: 'orders.number,orders.date',
  below: [
    {
      id: 'Items',
      caption: 'Items',
      title: 'Items of order {orders.number}',
      below: [
        {
          id: 'Item',
          caption: 'Item',
          title: 'Item {lines.article}',
          binding: 'lines.article',
        },
      ],
    },
    { id: 'Delivery', caption: 'Delivery', title: 'Delivery of {orders.number}' },
  ],
};
// Index 1 is the page "Orders", so a new entry before it would hang the order pages elsewhere.
// This has to run before the pages are exported below.
customerPage.below![1].below = [orderPages];

const orderPage: PageSketch = {
  id: 'Order',
  caption: 'Order',
  title: 'Order {orders.number}',
  binding: 'orders.number',
  below: [
    { id: 'Details', caption: 'Details', type: CardStack },
    {
      id: 'Shipping',
      caption: 'Shipping',
      type: Card,
      stack: 'Details',
      fields: [{ id: 'carrier', text: 'Carrier', oxBinding: 'orders.carrier' }],
    },
    { id: 'AllLines', caption: 'All lines', type: List, binding: 'lines.article' },
    { id: 'History', caption: 'History', title: 'History of {orders.number}' },
  ],
};

const linePage: PageSketch = {
  id: 'LinePage',
  caption: 'Line',
  title: 'Line {lines.article}',
  binding: 'lines.article',
};

/** Rows for a sketch and all below it. Pages without data of their own show that of the page above. */
function toRows(sketch: PageSketch, tabId: string, parent: OxSysPage): OxSysPage[] {
  // The default works down through all levels: "Delivery" has no binding and gets
  // "orders.number,orders.date" from the order above it.
  const { id, caption, title, binding = parent.oxBinding, type, fields, stack } = sketch;
  const page: OxSysPage = {
    pageId: id,
    parentPageId: parent.pageId,
    tabId,
    itemCaption: caption,
    pageCaption: title,
    oxBinding: binding,
    virtualPageType: type,
    fields,
    parentCardStackId: stack,
  };
  // A page stands before its descendants. Each call passes its finished row on as the parent,
  // which carries both the parent id and the inherited binding.
  return [page, ...(sketch.below ?? []).flatMap((below) => toRows(below, tabId, page))];
}

const rootPage: OxSysPage = {
  pageId: 'home',
  itemCaption: 'Customers',
  pageCaption: 'Customers',
  oxBinding: 'customers.name',
};

/**
 * The second argument matches the "page" of a tab rather than its tabId, which differ for the
 * order lines: "Line" and "lines".
 */
export const pages: OxSysPage[] = [
  rootPage,
  ...toRows(customerPage, 'Customer', rootPage),
  ...toRows(orderPage, 'Order', rootPage),
  ...toRows(linePage, 'Line', rootPage),
];
