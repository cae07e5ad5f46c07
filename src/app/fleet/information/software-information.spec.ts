import { TestBed } from '@angular/core/testing';
import { provideCloud, RobotsService, VersionsService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import { ApplicationContext, ToastsService } from '@app/core';
import { of, throwError } from 'rxjs';
import { SoftwareInformationComponent } from './software-information';

it('shows the version that was saved, also when it cannot be read again', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  const robots = TestBed.inject(RobotsService);
  const versions = [{ Name: '4.1' }, { Name: '4.2' }];
  vi.spyOn(TestBed.inject(VersionsService), 'GetVersions').mockReturnValue(of(versions) as never);
  vi.spyOn(TestBed.inject(ModalOpener), 'openListPicker').mockResolvedValue(2);
  const save = vi.spyOn(robots, 'UpdateRobotVersion').mockReturnValue(of(null));
  vi.spyOn(robots, 'GetVersionInfo').mockReturnValue(throwError(() => ({ status: 500 })));
  const failure = vi.spyOn(TestBed.inject(ToastsService), 'Failure');
  const block = TestBed.createComponent(SoftwareInformationComponent).componentInstance;
  block.VersionInfo = { Robot: { SerialNumber: 'VL1' }, ExpectedVersion: { Name: '4.1' } };
  await block.ShowEditPopup();
  expect(save).toHaveBeenCalledExactlyOnceWith('VL1', '4.2');
  expect(block.VersionInfo.ExpectedVersion).toEqual({ Name: '4.2' });
  expect(failure).not.toHaveBeenCalled();
});
