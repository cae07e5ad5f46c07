import { bootstrapApplication } from '@angular/platform-browser';
import { Root } from '@app/shell/root';
import { applicationConfig } from '@app/shell/application-config';

bootstrapApplication(Root, applicationConfig).catch((error: unknown) => console.error(error));
