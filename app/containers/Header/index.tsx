import type { NativeStackHeaderProps } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { useMasterDetail } from '@/helpers/masterDetail';
import { isTablet } from '@/platform/device';
import { useWindowMetrics } from '@/platform/window/windowMetrics';
import { HeaderBackButton } from './HeaderBackButton';
import { HeaderContainer } from './HeaderContainer';
import { HeaderTitle } from './HeaderTitle';

const FINGER_ROOM = 7;

/** At the usual text size. */
const LEAST_TITLE = 70;

type HeaderProps = Pick<NativeStackHeaderProps, 'options'> & {
	readonly navigation: { goBack(): void };
	readonly route: { readonly name: string };
};

/** The bar above a screen: a way back unless the screen puts its own element there, the title, and what the screen offers. */
export function Header({ options, navigation, route }: HeaderProps) {
	const { headerLeft, headerRight, headerTitle, title } = options;
	const isMasterDetail = useMasterDetail();
	const { fontScale } = useWindowMetrics();
	const shownTitle = headerTitle ?? title;
	return (
		<HeaderContainer isMasterDetail={isMasterDetail} customLeftIcon={!!headerLeft} customRightIcon={!!headerRight}>
			{headerLeft ? (
				headerLeft({ canGoBack: false })
			) : (
				<HeaderBackButton testID='custom-header-back' style={styles.back} onPress={navigation.goBack} />
			)}
			{!!shownTitle && (
				<View style={[styles.title, { flexBasis: LEAST_TITLE * fontScale }]}>
					<HeaderTitle headerTitle={shownTitle} />
				</View>
			)}
			{headerRight && <View style={styles.right}>{headerRight({ canGoBack: false })}</View>}
			{/* A bar with neither buttons nor a title would be lower than the others. */}
			{!headerRight && route.name !== 'ShareView' && <View style={{ height: 32.5 * fontScale }} />}
		</HeaderContainer>
	);
}

const styles = StyleSheet.create({
	// The arrow is small: what the padding adds for the finger, the margins take back.
	back: {
		padding: FINGER_ROOM,
		margin: -FINGER_ROOM,
		marginEnd: (isTablet ? 5 : -5) - FINGER_ROOM
	},
	title: { flexDirection: 'row', alignItems: 'center', flexGrow: 1, flexShrink: 1, minWidth: 0 },
	// Without a title nothing else would push it to its end.
	right: { marginStart: 'auto' }
});
