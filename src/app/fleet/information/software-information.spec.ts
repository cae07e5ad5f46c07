/*
 * Runs ShowEditPopup of the software block against stubbed cloud services and a stubbed picker.
 * The first test follows a choice through the save into the record, while the read afterwards
 * fails. The second holds back the answer of GetVersions in a Subject, so that the page can be
 * hidden between the tap and the arrival of the list.
 */
import { TestBed } from '@angular/core/testing';
import { provideCloud, RobotsService, VersionsService } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import { ApplicationContext, ToastsService } from '@app/core';
import { PageLife, PageLifeSource } from '@app/platform';
import { of, Subject, throwError } from 'rxjs';
import { SoftwareInformationComponent } from './software-information';

const robot = { Robot: { SerialNumber: 'VL1' }, ExpectedVersion: { Name: '4.1' } };
const versions = [{ Name: '4.1' }, { Name: '4.2' }];

it('shows the version that was saved, also when it cannot be read again', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  TestBed.configureTestingModule({ providers: [provideCloud()] });
  TestBed.inject(ApplicationContext).ConnectivityIsEnabled = true;
  const robots = TestBed.inject(RobotsService);
  vi.spyOn(TestBed.inject(VersionsService), 'GetVersions').mockReturnValue(of(versions) as never);
  // No name on the list means "no update", so the choices are the group, 4.1 and 4.2, and index 2
  // stands for 4.2.
  vi.spyOn(TestBed.inject(ModalOpener), 'openListPicker').mockResolvedValue(2);
  const save = vi.spyOn(robots, 'UpdateRobotVersion').mockReturnValue(of(null));
  // With this read failing, the 4.2 expected below can come only from the record that Save puts
  // together itself.
  vi.spyOn(robots, 'GetVersionInfo').mockReturnValue(throwError(() => ({ status: 500 })));
  const failure = vi.spyOn(TestBed.inject(ToastsService), 'Failure');
  const block = TestBed.createComponent(SoftwareInformationComponent).componentInstance;
  block.VersionInfo = robot;
  await block.ShowEditPopup();
  expect(save).toHaveBeenCalledExactlyOnceWith('VL1', '4.2');
  expect(block.VersionInfo.ExpectedVersion).toEqual({ Name: '4.2' });
  expect(failure).not.toHaveBeenCalled();
});

it('lets nobody choose for a robot that he has left while the versions were on their way', async () => {
  const page = new PageLifeSource();
  TestBed.configureTestingModule({
    providers: [provideCloud(), { provide: PageLife, useValue: page }],
  });
  const answer = new Subject<typeof versions>();
  vi.spyOn(TestBed.inject(VersionsService), 'GetVersions').mockReturnValue(answer as never);
  const open = vi.spyOn(TestBed.inject(ModalOpener), 'openListPicker').mockResolvedValue(null);
  const block = TestBed.createComponent(SoftwareInformationComponent).componentInstance;
  block.VersionInfo = robot;
  // The first round hides the page before the list arrives, so the picker stays shut. It still
  // fills the names, and the second round reaches the picker without waiting for the Subject.
  for (const stays of [false, true]) {
    page.show();
    const edited = block.ShowEditPopup();
    if (!stays) page.hide();
    // A Subject replays nothing. This works because ShowEditPopup runs without a pause up to its
    // subscription.
    answer.next(versions);
    await edited;
    expect(open).toHaveBeenCalledTimes(stays ? 1 : 0);
  }
  expect(open.mock.lastCall![0].belowTitle).toContain('VL1');
});
