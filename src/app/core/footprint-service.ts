import { Injectable, inject } from '@angular/core';
import { ApplicationEnvironment, EncodeUtils } from '@app/model';
import { Device } from '@app/platform';
import { StorageService } from './storage-service';

/** The text by which the cloud knows this installation. */
@Injectable({ providedIn: 'root' })
export class FootprintService {
  private readonly storage = inject(StorageService);
  private readonly device = inject(Device);

  constructor() {
    this.GetOrSetDeviceFootprint();
  }

  /** Undefined on a device that doesn't tell who it is; the next call asks again. */
  GetOrSetDeviceFootprint(): string | undefined {
    const stored = this.storage.getString('DeviceFootPrint');
    if (stored) return String(stored);
    if (!this.device.id) return undefined;

    const digest = EncodeUtils.SHA1(this.device.id);
    const groups = [0, 8, 12, 16, 20].map((start, index, starts) =>
      digest.slice(start, starts[index + 1] ?? 32),
    );
    const platform = this.device.platform.toUpperCase();
    const kind = ApplicationEnvironment.Production ? '' : '-DEV';
    const footprint = `${platform}${kind}_${groups.join('-')}`;
    this.storage.storeString('DeviceFootPrint', footprint);
    return footprint;
  }
}
