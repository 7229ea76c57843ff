import type { PublicSettings } from './publicSettings';
import { useAppSelector } from './useAppSelector';

/** The value of one public setting of the workspace, as it changes. */
export const useSetting = <Id extends keyof PublicSettings>(id: Id): PublicSettings[Id] =>
	useAppSelector(state => state.settings[id]);
