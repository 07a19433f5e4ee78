import { OxLocalizationService } from '@platform/core/language/localization-service';

/** Why a browser brings no picture. */
export const cameraStrings = {
  $id: 'ox.camera',
  $source: 'Quarl',
  pressFirst: 'Press the button again to choose a picture',
  unreadable: 'The picture could not be read',
  unavailable: 'This device does not offer that',
};

OxLocalizationService.registerStrings(cameraStrings);
