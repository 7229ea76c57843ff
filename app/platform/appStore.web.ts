/** A page comes from its own address. */
import { getTestDouble } from './testDoubles';

export const hasAppStore = (): boolean => !!getTestDouble<object>('appStore');
