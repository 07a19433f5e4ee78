import { TestBed } from '@angular/core/testing';
import { cameraStrings } from '@platform/device/camera-strings';
import { OxDeviceFileService } from '@platform/device/device-file-service';
import { OxMobileCameraPhotoService } from '@platform/device/mobile-camera-photo-service';
import { CaptureSource } from '@client/data/enums/capture-enums';
import { LoggingService } from '@client/data/log/logging-service';
import { CameraPictureService } from './camera-picture-service';

it('tells the user of a picture that cannot be read, and the log file why', async () => {
  const LogToFile = vi.fn();
  // Rejects with a bare code instead of an Error, so the expected log text is the failure as JSON.
  const read = () => Promise.reject({ code: 1 });
  TestBed.configureTestingModule({
    providers: [
      { provide: LoggingService, useValue: { LogToFile } },
      { provide: OxDeviceFileService, useValue: { read } },
      { provide: OxMobileCameraPhotoService, useValue: {} },
    ],
  });
  const picture = TestBed.inject(CameraPictureService).readPicture('a.jpg', CaptureSource.Camera);
  // Awaited first, so that the log entry has been written by the time it is checked.
  await expect(picture).rejects.toThrow(cameraStrings.unreadable);
  expect(LogToFile).toHaveBeenCalledWith('Error reading file a.jpg: {"code":1}');
});
