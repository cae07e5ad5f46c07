/*
 * Checks that the field types block opens its editor only after a successful read and while its
 * page is shown. The reads are mocked to fail, then to give an empty record, then to give ids 2
 * and 9, and edit is called against each state in turn.
 */
import { TestBed } from '@angular/core/testing';
import { FieldTypesService, provideCloud } from '@app/cloud';
import { ModalOpener } from '@app/controls';
import { PageLife, PageLifeSource } from '@app/platform';
import { of, throwError } from 'rxjs';
import { FieldTypesComponent } from './field-types';

it('opens the editor only with what the cloud holds for the robot', async () => {
  const page = new PageLifeSource();
  TestBed.configureTestingModule({
    providers: [provideCloud(), { provide: PageLife, useValue: page }],
  });
  page.show();
  const service = TestBed.inject(FieldTypesService);
  const types = [1, 2, 3].map((Id) => ({ Id, ResourceKey: `fieldType.${Id}` }));
  // The device has kept a list from before the robot's type was invented.
  const all = (fresh?: boolean) => of(fresh ? types : types.slice(0, 1));
  vi.spyOn(service, 'GetAll').mockImplementation(all as typeof service.GetAll);
  const read = vi
    .spyOn(service, 'GetForRobot')
    .mockReturnValueOnce(throwError(() => ({ status: 500 })))
    // Offline.
    .mockReturnValueOnce(of({}))
    .mockReturnValue(of([2, 9]));
  const open = vi.spyOn(TestBed.inject(ModalOpener), 'open').mockResolvedValue(null);
  const block = TestBed.createComponent(FieldTypesComponent).componentInstance;
  block.SerialNumber = 'VL1';
  // Setting the serial number has started the first read, which fails. The timeout after it lets
  // that load finish, as edit does nothing while the block is busy.
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(1));
  await new Promise((resolve) => setTimeout(resolve));
  await block.edit();
  // He goes on to another robot before the answer has come.
  const edited = block.edit();
  page.hide();
  await edited;
  expect(open).not.toHaveBeenCalled();
  page.show();
  // The read during the hidden page did succeed, so this call opens the editor without another
  // one.
  await block.edit();
  expect(open).toHaveBeenCalledOnce();
  const { items } = open.mock.calls[0][2]!.context as { items: { IsSelected: boolean }[] };
  // Of the types 1, 2 and 3 only 2 is among the ids [2, 9]; 9 matches no type and gets no row.
  expect(items.map(({ IsSelected }) => IsSelected)).toEqual([false, true, false]);
});
