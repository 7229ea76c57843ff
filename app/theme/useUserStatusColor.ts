import { useTheme } from './ThemeContext';

/** The colour of a presence; none for a status without one, such as "loading". */
export function useUserStatusColor(status: string): string | undefined {
	const { colors } = useTheme();
	switch (status.toLowerCase()) {
		case 'online':
			return colors.userPresenceOnline;
		case 'busy':
			return colors.userPresenceBusy;
		case 'away':
			return colors.userPresenceAway;
		case 'offline':
			// Its own colour can't be told from the dark themes' chips and bars.
			return colors.fontHint;
		case 'disabled':
			return colors.userPresenceDisabled;
		default:
			return undefined;
	}
}
