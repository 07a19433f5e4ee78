import bold from 'pdfmake/fonts/Roboto/Roboto-Medium.ttf' with { loader: 'base64' };
import normal from 'pdfmake/fonts/Roboto/Roboto-Regular.ttf' with { loader: 'base64' };

/** The letters of documents: Latin, Greek and Cyrillic ones. */
export const documentFonts = { normal, bold };
