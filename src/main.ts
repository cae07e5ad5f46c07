/*
 * Marks the document with the brand, loads the platform and then starts the application.
 */
import { bootstrapApplication } from '@angular/platform-browser';
import { SESSION_KEYS } from '@app/core';
import { loadPlatform } from '@app/platform';
import { brand } from '@env/brand';
import { Root } from '@app/shell/root';
import { applicationConfig } from '@app/shell/application-config';

// The theme has a colour for each brand.
document.documentElement.dataset['brand'] = brand.context;
document.title = brand.name;
document
  .querySelector('link[rel=icon]')
  ?.setAttribute('href', `assets/images/brands/${brand.context}_icon.svg`);

// `startUp` reads the stores, so the application must wait for them. A failure of either step ends
// in the console.
loadPlatform(SESSION_KEYS)
  .then(() => bootstrapApplication(Root, applicationConfig))
  .catch((error: unknown) => console.error(error));
