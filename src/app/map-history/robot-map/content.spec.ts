import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { BotDataService, FleetAlarmsService, RobotConfigService, RobotsService } from '@app/cloud';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import { ApplicationContext, Logger } from '@app/core';
import { DataProfile, Features, FleetRobotItem } from '@app/model';
import { of, throwError } from 'rxjs';
import { RobotMapContent } from './content';
import { RobotPicture } from './picture';

it('asks for what the network has kept back when it returns, unless nobody wants it any more', () => {
  TestBed.configureTestingModule({
    providers: [provideCloud(), provideHttpClientTesting(), RobotMapContent, RobotPicture],
  });
  const GetAlarms = vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms');
  const GetConfig = vi.spyOn(TestBed.inject(RobotConfigService), 'GetConfig');
  const content = TestBed.inject(RobotMapContent);
  const context = TestBed.inject(ApplicationContext);
  TestBed.inject(RobotPicture).robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL1' });
  const comeBack = () => {
    context.ConnectivityIsEnabled = true;
    content.resume();
    context.ConnectivityIsEnabled = false;
  };
  content.LoadConfigDataForRtkBase();
  content.GetAlarmsData();
  content.ClearAlarmsData();
  comeBack();
  expect([GetConfig.mock.calls.length, GetAlarms.mock.calls.length]).toEqual([1, 0]);
  expect(content.DisplayAlarms).toBe(false);
  content.GetAlarmsData();
  comeBack();
  comeBack();
  expect([GetConfig.mock.calls.length, GetAlarms.mock.calls.length]).toEqual([1, 1]);
});

it('asks again for a path that has failed, and says until then that there is none', () => {
  TestBed.configureTestingModule({
    providers: [provideCloud(), provideHttpClientTesting(), RobotMapContent, RobotPicture],
  });
  Object.assign(TestBed.inject(ApplicationContext), {
    ConnectivityIsEnabled: true,
    RobotDataProfiles: { [Features.RobotNavigationPathMap]: [DataProfile.Premium] },
  });
  TestBed.inject(Logger).activate(false);
  vi.spyOn(TestBed.inject(RobotsService), 'GetGeoJson').mockReturnValue(of({ Value: '' }));
  const GetPositions = vi
    .spyOn(TestBed.inject(BotDataService), 'GetPositions')
    .mockReturnValueOnce(throwError(() => new Error('busy')))
    .mockReturnValue(of({ Positions: [] }));
  const content = TestBed.inject(RobotMapContent);
  TestBed.inject(RobotPicture).robot = Object.assign(new FleetRobotItem(), {
    SerialNumber: 'VL1',
    DataProfile: DataProfile.Premium,
  });
  content.GetNavigationData();
  expect(content.isPathMissing).toBe(true);
  content.onRobotPositionRefresh();
  expect([content.isPathMissing, GetPositions.mock.calls.length]).toEqual([false, 2]);
  content.onRobotPositionRefresh();
  expect(GetPositions).toHaveBeenCalledTimes(2);
});
