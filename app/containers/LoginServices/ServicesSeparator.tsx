/*
 * Draws the divider under the services and, for a long list, the button that folds and unfolds it.
 * It keeps no state: a press goes to the owner through onPress, and the changed collapsed comes
 * back as a prop.
 */
import { Button } from '@/containers/Button';
import i18n from '@/i18n';
import { useTheme } from '@/theme/ThemeContext';
import { OrSeparator } from './OrSeparator';
import { COLLAPSED_SERVICES } from './sizes';

interface ServicesSeparatorProps {
	separator: boolean;
	collapsed: boolean;
	onPress: () => void;
	/**
	 * Counts the web login button as well: 3 services and that button make 4, which is more than
	 * COLLAPSED_SERVICES and brings up the toggle.
	 */
	totalServices: number;
}

/** Stands between the services and the form below, if there are both. */
export function ServicesSeparator({ separator, collapsed, onPress, totalServices }: ServicesSeparatorProps) {
	const { colors } = useTheme();
	if (!separator || !totalServices) return null;
	return (
		<>
			{totalServices > COLLAPSED_SERVICES && (
				<Button
					type='secondary'
					color={colors.fontHint}
					title={i18n.t(collapsed ? 'Onboarding_more_options' : 'Onboarding_less_options')}
					aria-expanded={!collapsed}
					onPress={onPress}
				/>
			)}
			<OrSeparator />
		</>
	);
}
