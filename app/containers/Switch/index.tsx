import { type SwitchProps, Switch as SystemSwitch } from 'react-native';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

export function Switch(props: SwitchProps) {
	const { colors } = useTheme();
	// The browser's switch has a second name for the colour of the thumb while it is on.
	const thumbOn: object = { activeThumbColor: props.thumbColor ?? colors.fontPureWhite };
	return (
		<SystemSwitch
			// The dark strokes can't be told from the ground of the dark theme.
			trackColor={{ false: colors.userPresenceOffline, true: colors.buttonBackgroundPrimaryDefault }}
			thumbColor={colors.fontPureWhite}
			{...thumbOn}
			{...props}
			style={[props.disabled && sharedStyles.opacity5, props.style]}
		/>
	);
}
