export { ApplicationEnvironment } from '@app/model';
