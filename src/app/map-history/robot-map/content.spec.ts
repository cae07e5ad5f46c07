import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { FleetAlarmsService, RobotConfigService } from '@app/cloud';
import { provideCloud } from '@app/cloud/http/provide-cloud';
import { ApplicationContext } from '@app/core';
import { FleetRobotItem } from '@app/model';
import { RobotMapContent } from './content';

it('asks for what the network has kept back when it returns, unless nobody wants it any more', () => {
  TestBed.configureTestingModule({
    providers: [provideCloud(), provideHttpClientTesting(), RobotMapContent],
  });
  const GetAlarms = vi.spyOn(TestBed.inject(FleetAlarmsService), 'GetAlarms');
  const GetConfig = vi.spyOn(TestBed.inject(RobotConfigService), 'GetConfig');
  const content = TestBed.inject(RobotMapContent);
  const context = TestBed.inject(ApplicationContext);
  content.robot = Object.assign(new FleetRobotItem(), { SerialNumber: 'VL1' });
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
