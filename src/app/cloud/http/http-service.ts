import { Injectable } from '@angular/core';
import { BaseService } from './base-service';

/** For callers that only want to end the pending requests. */
@Injectable({ providedIn: 'root' })
export class HttpService extends BaseService {}
