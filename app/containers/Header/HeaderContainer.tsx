import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@/theme/ThemeContext';

interface HeaderContainerProps {
	isMasterDetail?: boolean;
	customLeftIcon: boolean;
	customRightIcon: boolean;
	children: ReactNode;
}

/** The space above it is the business of the call bar, which every screen has on top. */
export function HeaderContainer({
	isMasterDetail = false,
	customLeftIcon,
	customRightIcon,
	children
}: HeaderContainerProps) {
	const { colors } = useTheme();
	const { left, right } = useSafeAreaInsets();
	return (
		<View
			style={[
				styles.bar,
				{
					paddingLeft: left + (customLeftIcon ? 10 : 4),
					paddingRight: right + (customRightIcon && !isMasterDetail ? 16 : 4),
					gap: isMasterDetail ? 4 : 12,
					backgroundColor: colors.surfaceNeutral,
					borderBottomColor: colors.strokeLight
				}
			]}
		>
			{children}
		</View>
	);
}

const styles = StyleSheet.create({
	bar: {
		flexDirection: 'row',
		alignItems: 'center',
		paddingVertical: 4,
		borderBottomWidth: StyleSheet.hairlineWidth
	}
});
