/*
 * Draws one workspace of a list as a radio button with its icon, name, address and check mark. The
 * press and swipe behaviour comes from ServerItemTouchable, which turns the row into a swipeable
 * one when a delete handler is given. Nothing here holds the selection: hasCheck comes from
 * outside and sets the mark as well as the spoken label.
 */
import { memo } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import * as List from '@/containers/List';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { usePictureSource } from '@/platform/elements/pictureSource';
import { roundToPixel } from '@/platform/window/windowMetrics';
import logo from '@/static/images/splash_logo.png';
import { useResponsiveLayout } from '@/theme/responsiveLayout';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { ServerItemTouchable, type ServerItemTouchableProps } from './ServerItemTouchable';

/** At the usual text size. */
export const ROW_HEIGHT = 68;

interface ServerItemProps extends Pick<ServerItemTouchableProps, 'onPress' | 'onDeletePress'> {
	/**
	 * The id is the workspace's address. It is shown as the second line and is part of the test
	 * id, so it should differ between the rows of a list.
	 */
	item: { readonly id: string; readonly name?: string | null; readonly iconURL?: string | null };
	/** It is the one in use. */
	hasCheck: boolean;
}

/** A workspace to choose among others. */
export const ServerItem = memo(({ item, hasCheck, onPress, onDeletePress }: ServerItemProps) => {
	const { id: address } = item;
	// A missing icon may be null in the item but is handed on as undefined. Without a resulting
	// URL the bundled logo is drawn.
	const iconURL = usePictureSource(item.iconURL ?? undefined, true);
	// An empty name counts as missing too, and then both lines show the address.
	const name = item.name || address;
	const { colors } = useTheme();
	const { fontScale } = useResponsiveLayout();
	// The height grows with the user's text size so that both lines keep their room: at a scale of
	// 1.5 it is 68 * 1.5 = 102, then rounded to the pixel.
	return (
		<ServerItemTouchable
			onPress={onPress}
			onDeletePress={onDeletePress}
			testID={`server-item-${address}`}
			accessibilityRole='radio'
			accessibilityLabel={joinTexts('sentences', name, address, i18n.t(hasCheck ? 'Selected' : 'Unselected'))}
			accessibilityHint={i18n.t(
				onDeletePress ? 'Activate_to_select_server_Available_actions_delete' : 'Activate_to_select_server'
			)}
		>
			<View style={[styles.row, { height: roundToPixel(ROW_HEIGHT * fontScale) }]}>
				<Image
					source={iconURL ? { uri: iconURL } : logo}
					defaultSource={logo}
					resizeMode='contain'
					style={styles.icon}
					accessibilityIgnoresInvertColors
				/>
				<View style={styles.texts}>
					<Text numberOfLines={1} style={[styles.name, { color: colors.fontTitlesLabels }]}>
						{name}
					</Text>
					<Text numberOfLines={1} style={[styles.address, { color: colors.fontSecondaryInfo }]}>
						{address}
					</Text>
				</View>
				<List.Icon
					name={hasCheck ? 'radio-checked' : 'radio-unchecked'}
					color={hasCheck ? colors.badgeBackgroundLevel2 : colors.fontAnnotation}
					size={24}
				/>
			</View>
		</ServerItemTouchable>
	);
});
ServerItem.displayName = 'ServerItem';

/**
 * The texts take the width left between icon and mark, so a long name is cut to its one line and
 * doesn't push the mark out.
 */
const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 12 },
	icon: { width: 44, height: 44, borderRadius: 4 },
	texts: { flex: 1 },
	name: { ...sharedStyles.textMedium, fontSize: 18 },
	address: { ...sharedStyles.textRegular, fontSize: 16 }
});
