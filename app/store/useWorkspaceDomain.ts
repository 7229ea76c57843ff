import { extractHostname } from '@/lib/addresses/addresses';
import { useAppSelector } from './useAppSelector';

/** The host of the workspace's own site, by which its sign-in screens are titled. */
export function useWorkspaceDomain(): string {
	return useAppSelector(state => extractHostname(state.settings.Site_Url ?? ''));
}
