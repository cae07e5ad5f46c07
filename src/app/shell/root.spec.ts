import { TestBed } from '@angular/core/testing';
import { Root } from './root';
import { applicationConfig } from './application-config';

describe('Root', () => {
  it('hosts the page history', () => {
    TestBed.configureTestingModule({ providers: applicationConfig.providers });
    const fixture = TestBed.createComponent(Root);
    expect(fixture.nativeElement.querySelector('app-pages')).not.toBeNull();
  });
});
