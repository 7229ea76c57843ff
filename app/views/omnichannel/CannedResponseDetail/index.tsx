/*
 * Shows one canned response in full and offers a button that hands its text to a room. Nothing is
 * fetched here: the response, the name of its scope and the room come as route parameters from the
 * list.
 */
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { useTheme } from '@/theme/ThemeContext';
import { Item, ItemLabel } from '@/views/roomInfo/RoomInfoView/items';
import { Tags } from '../Tags';
import { useResponseInRoom } from '../useResponseInRoom';

/** The whole of one canned response. */
export function CannedResponseDetail() {
	const { cannedResponse, room } = useAppRoute<'CannedResponseDetail'>().params;
	// The list view sets scopeName on the item as it navigates here, so this screen needs no
	// department names. It is undefined for a scope that the list could not name.
	const { shortcut, text, scopeName, tags } = cannedResponse;
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	// The room may be undefined, as it is when the list was opened without a room id.
	const takeIntoRoom = useResponseInRoom(room);
	// The exclamation mark is added for display, here and in the first item; the parameter itself
	// stays as it came.
	useTitle(`!${shortcut}`);
	return (
		<SafeAreaContainer testID='canned-response-detail' style={{ backgroundColor: colors.surfaceTint }}>
			<ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottom + 16 }]}>
				<Item label={i18n.t('Shortcut')} content={`!${shortcut}`} />
				<Item label={i18n.t('Content')} content={text} />
				<Item label={i18n.t('Sharing')} content={scopeName} />
				<View style={styles.tags}>
					<ItemLabel label={i18n.t('Tags')} />
					{tags?.length ? <Tags tags={tags} /> : <Text style={{ color: colors.fontHint }}>-</Text>}
				</View>
				<Button
					title={i18n.t('Use')}
					onPress={() => takeIntoRoom(text)}
					style={styles.use}
					testID='canned-response-detail-use'
				/>
			</ScrollView>
		</SafeAreaContainer>
	);
}

const styles = StyleSheet.create({
	content: { paddingVertical: 8 },
	tags: { paddingHorizontal: 16, paddingVertical: 10, gap: 8 },
	use: { marginTop: 16, marginHorizontal: 16 }
});
