/** Who the company buys from. */
export const suppliers = [
  { name: 'Nordwald Timber', article: 'Oak boards, 27 mm, kiln-dried', price: 48.5 },
  { name: 'Castell Fabrics', article: 'Wool upholstery fabric, slate', price: 31.2 },
  { name: 'Brightwell Fittings', article: 'Soft-close drawer runners, 450 mm', price: 12.75 },
  { name: 'Lacquer & Oil Depot', article: 'Hard wax oil, satin, 10 l', price: 96.4 },
  { name: 'Kestrel Machine Tools', article: 'Carbide saw blade, 300 mm', price: 118.9 },
  { name: 'Parcel & Pallet Logistics', article: 'Pallet freight, national', price: 64 },
  { name: 'Lakeside Energy', article: 'Electricity, workshop', price: 0.29 },
  { name: 'Fairlead Packaging', article: 'Corner protectors, recycled board', price: 0.85 },
];

/** Who has made offers, but sold nothing yet. */
export const newSupplier = 'Hollerbach Sawmill';

/** Who the company sells to. */
export const customers = [
  { name: 'Harbour Hotel Group', city: 'Hamburg' },
  { name: 'Stadtwerk Offices', city: 'Zurich' },
  { name: 'Maple Street Schools', city: 'Denver' },
  { name: 'Café Morgenrot', city: 'Lindau' },
  { name: 'Elmwood Clinics', city: 'Boulder' },
  { name: 'Riverside Library', city: 'Bregenz' },
];

/** Whose personnel files the company keeps. */
export const employees = [
  'Anna Keller',
  'Ben Ortiz',
  'David Cho',
  'Grace Okafor',
  'Henrik Lund',
  'Jonas Weber',
  'Lukas Brandt',
  'Priya Nair',
];
