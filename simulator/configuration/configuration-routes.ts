import type { Api } from '../http/api';
import { descriptors } from './descriptors';

export function configurationRoutes(api: Api): void {
  api.route('GET', 'RobotConfig/GetParamDescriptorsByRole', () => descriptors);
}
