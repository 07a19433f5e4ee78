/** By this text callers know that the user closed the camera without a picture, as the container says it. */
export const noPictureText = 'No Image Selected';

// The numbers are those of the container's camera.

export enum OxPictureSource {
  PhotoLibrary = 0,
  Camera = 1,
  SavedPhotoAlbum = 2,
}

export enum OxPictureResult {
  Data = 0,
  /** The address of a file. */
  FileUri = 1,
}

export enum OxPictureEncoding {
  Jpeg = 0,
  Png = 1,
}

export enum OxPictureMedia {
  Picture = 0,
  Video = 1,
  All = 2,
}

/** What the container's camera is asked for. */
export interface OxCameraOptions {
  /** From 0 to 100. */
  quality?: number;
  destinationType?: OxPictureResult;
  sourceType?: OxPictureSource;
  /** Whether the user may cut the picture to size. */
  allowEdit?: boolean;
  encodingType?: OxPictureEncoding;
  saveToPhotoAlbum?: boolean;
  /** Whether the picture is turned as the device was held. */
  correctOrientation?: boolean;
  /** In pixels. */
  targetWidth?: number;
  mediaType?: OxPictureMedia;
}
