import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isLayoutRTL } from '@/platform/window/layoutDirection';
import { useTheme } from '@/theme/ThemeContext';

interface HeaderContainerProps {
	isMasterDetail?: boolean;
	customLeftIcon: boolean;
	customRightIcon: boolean;
	children: ReactNode;
}

/** Has no space for the status bar: the call bar, which stands above every screen, leaves that free. */
export function HeaderContainer({
	isMasterDetail = false,
	customLeftIcon,
	customRightIcon,
	children
}: HeaderContainerProps) {
	const { colors } = useTheme();
	const { left, right } = useSafeAreaInsets();
	const [start, end] = isLayoutRTL() ? [right, left] : [left, right];
	return (
		<View
			style={[
				styles.bar,
				{
					paddingStart: start + (customLeftIcon ? 10 : 4),
					paddingEnd: end + (customRightIcon && !isMasterDetail ? 16 : 4),
					columnGap: isMasterDetail ? 4 : 12,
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
		// Where the title would have no room beside the buttons, they go below it.
		flexWrap: 'wrap',
		alignItems: 'center',
		paddingVertical: 4,
		borderBottomWidth: StyleSheet.hairlineWidth
	}
});
