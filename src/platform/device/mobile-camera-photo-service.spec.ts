/*
 * Checks the camera service with a camera plug-in on the page's navigator and without one. The
 * first test fakes the plug-in and looks at what reaches it; the second leaves it out, so the
 * service takes its browser path. Both change the shared navigator object, which is why
 * `afterEach` deletes what they added.
 */
import { TestBed } from '@angular/core/testing';
import { containerGlobals } from '@platform/core/start/container';
import { cameraStrings } from './camera-strings';
import { OxMobileCameraPhotoService } from './mobile-camera-photo-service';

describe('OxMobileCameraPhotoService', () => {
  const onSuccess = vi.fn();
  const onError = vi.fn();
  const page = containerGlobals()['navigator'] as Record<string, unknown>;

  afterEach(() => {
    delete page['camera'];
    delete page['userActivation'];
    vi.clearAllMocks();
  });

  it('hands everything to the camera of the container', () => {
    const getPicture = vi.fn();
    page['camera'] = { getPicture };
    const service = TestBed.inject(OxMobileCameraPhotoService);
    const options = { quality: 100 };
    service.getPicture(onSuccess, onError, options);
    expect(getPicture).toHaveBeenLastCalledWith(onSuccess, onError, options);
    service.getVideo(onSuccess, onError);
    expect(getPicture).toHaveBeenLastCalledWith(onSuccess, onError, {
      sourceType: 0,
      mediaType: 1,
    });
  });

  it('fails at once where a browser would stay silent', async () => {
    page['userActivation'] = { isActive: false };
    const service = TestBed.inject(OxMobileCameraPhotoService);
    service.getPicture(onSuccess, onError, {});
    // The refusal comes out of a rejected promise, so it arrives later; `recordVideo` below fails
    // before it returns.
    await vi.waitFor(() => expect(onError).toHaveBeenCalledWith(cameraStrings.pressFirst));
    service.recordVideo(onSuccess, onError);
    expect(onError).toHaveBeenLastCalledWith(cameraStrings.unavailable);
    expect(onSuccess).not.toHaveBeenCalled();
  });
});
