import { compareServerVersion } from '@/lib/compareServerVersion';
import { useAppSelector } from '@/store/useAppSelector';

/** From this version on the text that describes a picture is a field of its own, and no caption. */
export const ALT_TEXT_VERSION = '8.4.0';

export const useAltTextSupported = (): boolean =>
	useAppSelector(({ server }) => compareServerVersion(server.version, 'greaterThanOrEqualTo', ALT_TEXT_VERSION));
