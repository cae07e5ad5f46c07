import { inject, Injectable } from '@angular/core';
import { StorageService } from './storage-service';

/** The text by which the cloud knows this installation. */
@Injectable({ providedIn: 'root' })
export class FootprintService {
  private readonly storage = inject(StorageService);

  GetOrSetDeviceFootprint(): string | undefined {
    const stored = this.storage.getString('DeviceFootPrint');
    return typeof stored === 'string' ? stored : undefined;
  }
}
