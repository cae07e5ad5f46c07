/*
 * Checks that the core's providers give one instance for a token and its class, and that a second
 * set-up fails with an error that names it.
 */
import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Logger } from './logger';
import { provideBootstrapCore, provideMobileCore } from './provide-core';
import { LoggerServiceToken } from './tokens';

describe('set-up of the core', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideMobileCore()] }));

  it('gives the same instance for a token and its class', () => {
    expect(TestBed.inject(LoggerServiceToken)).toBe(TestBed.inject(Logger));
  });

  it.each([
    ['MobileCoreModule', provideMobileCore],
    ['BootstrapCoreModule', () => provideBootstrapCore([])],
  ])('happens once: %s', (name, provide) => {
    // This injector has been through the mobile set-up, which includes the bootstrap one, so both
    // names are taken before the child is created.
    const parent = TestBed.inject(EnvironmentInjector);
    expect(() => createEnvironmentInjector([provide()], parent)).toThrow(
      `${name} has already been loaded. Import ${name} in the AppModule only.`,
    );
  });
});
