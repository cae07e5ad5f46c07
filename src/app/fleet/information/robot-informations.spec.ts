/*
 * Checks that the robot page is no longer marked as busy when it is left in the middle of a load
 * and shown again offline. The page is driven through PageLifeSource, and the mark is read from
 * aria-busy on the main element.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { FleetDashboardService, provideCloud, RobotsService } from '@app/cloud';
import { ApplicationContext } from '@app/core';
import { FleetRobotItem } from '@app/model';
import { PageLife, PageLifeSource } from '@app/platform';
import { NEVER } from 'rxjs';
import { RobotInformationsComponent } from './robot-informations';

it('loads nothing any more when somebody comes back to it without a network', () => {
  const page = new PageLifeSource();
  const snapshot = { paramMap: convertToParamMap({ serial: 'VL1' }) };
  TestBed.configureTestingModule({
    providers: [
      provideCloud(),
      { provide: PageLife, useValue: page },
      { provide: ActivatedRoute, useValue: { snapshot } },
    ],
  });
  const context = TestBed.inject(ApplicationContext);
  const robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL1' });
  vi.spyOn(TestBed.inject(FleetDashboardService), 'getRobotItem').mockReturnValue(robot);
  // It never answers, so the load cannot end by itself, and only leaving the page can clear the
  // busy state.
  vi.spyOn(TestBed.inject(RobotsService), 'GetVersionInfo').mockReturnValue(NEVER);
  context.ConnectivityIsEnabled = true;
  const fixture = TestBed.createComponent(RobotInformationsComponent);
  const isLoading = () => {
    // The attribute comes from the template, so the view has to be brought up to date before it is
    // read.
    fixture.detectChanges();
    return fixture.nativeElement.querySelector('main').getAttribute('aria-busy');
  };
  page.show();
  expect(isLoading()).toBe('true');
  page.hide();
  // Changed while the page is hidden, so that the next show already meets a missing network.
  context.ConnectivityIsEnabled = false;
  page.show();
  expect(isLoading()).toBe('false');
});
