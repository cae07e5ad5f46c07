import { bootstrapApplication } from '@angular/platform-browser';
import { loadPlatform } from '@app/platform';
import { Root } from '@app/shell/root';
import { applicationConfig } from '@app/shell/application-config';

loadPlatform()
  .then(() => bootstrapApplication(Root, applicationConfig))
  .catch((error: unknown) => console.error(error));
