/*
 * Runs the page's goBack() on fake timers to pin down its 250 ms delay: a modal opened within it
 * cancels the leaving, and repeated calls go back just once.
 */
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import { ModalSharedService, RouterService } from '@app/core';
import { ModalKey } from '@app/model';
import { RobotConfigurationComponent } from './robot-configuration';

it('stays under an editor that was opened while it was about to leave', () => {
  vi.useFakeTimers();
  const route = { snapshot: { paramMap: convertToParamMap({ serial: 'VL900412' }) } };
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      provideHttpClientTesting(),
      { provide: ActivatedRoute, useValue: route },
    ],
  });
  const back = vi.spyOn(TestBed.inject(RouterService), 'backToPreviousPage').mockReturnValue(true);
  const modals = TestBed.inject(ModalSharedService);
  const page = TestBed.createComponent(RobotConfigurationComponent).componentInstance;
  const leave = () => {
    page['goBack']();
    vi.advanceTimersByTime(200);
  };
  // At 200 ms the page's timer still has 50 to go, so the modal registered next is there when it
  // fires. That ends the leaving and makes a later one possible.
  leave();
  modals.setInterface({ Close: () => {} }, ModalKey.ConfiguratorSettingsComponent);
  vi.advanceTimersByTime(1000);
  expect(back).not.toHaveBeenCalled();
  modals.closeAllModals();
  leave();
  // Comes 200 ms after the first, still within its delay, and is ignored.
  leave();
  vi.advanceTimersByTime(1000);
  expect(back).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
