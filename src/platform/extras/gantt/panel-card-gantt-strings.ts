import { OxLocalizationService } from '@platform/core/language/localization-service';

/** The texts of a gantt in a card. */
export const panelCardGanttStrings = {
  $id: 'ox.panel.card.gantt',
  $source: 'Quarl',
  print: 'Print',
  goToDate: 'Go to date',
  timescale: 'Timescale',
  zoom: 'Zoom',
  zoomIn: 'Zoom in',
  zoomOut: 'Zoom out',
};

OxLocalizationService.registerStrings(panelCardGanttStrings);
