import { TestBed } from '@angular/core/testing';
import { ConfigurationHandler } from '@app/config-model';
import { load } from '@app/config-model/testing/loaded';
import { ApplicationContext } from '@app/core';
import { RobotDirectLinkService } from '@app/robot-link';
import { RobotDiscoveryZoneComponent } from './discovery-zone';

afterEach(() => ConfigurationHandler.GetInstance().ClearAll());

it('leaves nothing of a refused deletion to the next sending', async () => {
  load('Vantile');
  const { sessionInfo } = TestBed.inject(ApplicationContext);
  vi.spyOn(sessionInfo, 'hasRole').mockImplementation((role) => role === 'Technician');
  const service = TestBed.inject(RobotDirectLinkService);
  const refusal = { OK: '', KO: '\nStorage is full', TOAST: null };
  const save = vi.spyOn(service, 'saveConfiguration').mockResolvedValue(refusal);
  vi.spyOn(service, 'reloadConfiguration').mockImplementation((done) => {
    load('Vantile');
    done?.(true);
  });
  const { componentInstance: page } = TestBed.createComponent(RobotDiscoveryZoneComponent);
  page.ngOnInit();
  await page.onDeleteItem(page.GPSItems.find(({ label }) => label === 'Flower bed')!);
  expect(save).toHaveBeenCalledOnce();
  const { GPSDNoGoZones } = ConfigurationHandler.GetInstance().GetConfigData();
  expect(GPSDNoGoZones.map(({ _name }) => _name)).toContain('Flower bed');
});
