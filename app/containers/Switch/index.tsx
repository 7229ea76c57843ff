import { type SwitchProps, Switch as SystemSwitch } from 'react-native';
import { useTheme } from '@/theme/ThemeContext';

export function Switch(props: SwitchProps) {
	const { colors } = useTheme();
	// The browser's switch has a second name for the colour of the thumb while it is on.
	const thumbOn: object = { activeThumbColor: props.thumbColor ?? colors.fontPureWhite };
	return (
		<SystemSwitch
			trackColor={{ false: colors.strokeDark, true: colors.buttonBackgroundPrimaryDefault }}
			thumbColor={colors.fontPureWhite}
			{...thumbOn}
			{...props}
		/>
	);
}
