/*
 * Draws one earlier workspace as a row with its picture, its address and the name used there.
 * Pressing and deleting are left to ServerItemTouchable, which gets both handlers along with the
 * label and the test ID made from the address.
 */
import { Image, StyleSheet, Text, View } from 'react-native';
import { ROW_HEIGHT } from '@/containers/ServerItem';
import { ServerItemTouchable } from '@/containers/ServerItem/ServerItemTouchable';
import type { ServersHistory } from '@/database/models/servers/ServersHistory';
import i18n from '@/i18n';
import { usePictureSource } from '@/platform/elements/pictureSource';
import { roundToPixel } from '@/platform/window/windowMetrics';
import logo from '@/static/images/logo.png';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

interface ServersHistoryItemProps {
	/**
	 * Just the three fields that are drawn, so a plain object will do where there is no database
	 * row.
	 */
	item: Pick<ServersHistory, 'url' | 'username' | 'iconURL'>;
	onPress: () => void;
	onDeletePress: () => void;
}

export function ServersHistoryItem({ item, onPress, onDeletePress }: ServersHistoryItemProps) {
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	const { url, username } = item;
	// A missing picture may be null in the row, and is passed on as undefined. Whenever no source
	// comes back, the bundled logo takes its place.
	const iconURL = usePictureSource(item.iconURL ?? undefined, true);
	return (
		<ServerItemTouchable
			onPress={onPress}
			onDeletePress={onDeletePress}
			accessibilityLabel={username ? `${url}, ${username}` : url}
			accessibilityHint={i18n.t('Activate_to_select_server_Available_actions_delete')}
			testID={`servers-history-${url}`}
		>
			<View style={[styles.row, { height: roundToPixel(ROW_HEIGHT * fontScale) }]}>
				<Image source={iconURL ? { uri: iconURL } : logo} resizeMode='contain' style={styles.icon} />
				<View style={styles.texts}>
					<Text numberOfLines={1} style={[styles.address, { color: colors.fontTitlesLabels }]}>
						{url}
					</Text>
					<Text numberOfLines={1} style={[styles.username, { color: colors.fontSecondaryInfo }]}>
						{username}
					</Text>
				</View>
			</View>
		</ServerItemTouchable>
	);
}

/**
 * The texts take the width that the icon leaves, which is what makes a long address end in an
 * ellipsis instead of widening the row.
 */
const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', padding: 12, gap: 12 },
	icon: { width: 44, height: 44, borderRadius: 4 },
	texts: { flex: 1 },
	address: { ...sharedStyles.textSemibold, fontSize: 18 },
	username: { ...sharedStyles.textRegular, fontSize: 16 }
});
