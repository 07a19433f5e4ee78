import { TestBed } from '@angular/core/testing';
import { fakeContainerFiles } from '../../testing/container-files';
import { OxDeviceFileService } from './device-file-service';

describe('OxDeviceFileService', () => {
  afterEach(() => {
    vi.restoreAllMocks();
    vi.unstubAllGlobals();
  });

  it('replaces, reads and removes files of a device by their addresses', async () => {
    const files = fakeContainerFiles();
    const service = TestBed.inject(OxDeviceFileService);
    void service.save('a.txt', new Blob(['a long text']));
    const address = await service.save('a.txt', new Blob(['short']));
    expect(address).toBe('file:///data/a.txt');
    expect(await (await service.read(address!)).text()).toBe('short');
    await service.remove(address!);
    expect(files.size).toBe(0);
    await expect(service.read(address!)).rejects.toEqual({ code: 1 });
    await expect(service.remove(address!)).rejects.toEqual({ code: 1 });
  });
});
