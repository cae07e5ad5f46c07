import { inject, Injectable } from '@angular/core';
import { StorageService } from './storage-service';

/** The text by which the cloud knows this installation. */
@Injectable({ providedIn: 'root' })
export class FootprintService {
  private readonly storage = inject(StorageService);

  GetOrSetDeviceFootprint(): string | undefined {
    return this.storage.getString('DeviceFootPrint') ?? undefined;
  }
}
