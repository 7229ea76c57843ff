/*
 * Finds the room named by the route and decides what may be shown for it. A room that is blocked
 * or read-only gets a notice; otherwise the files or the bare text can be edited. All state of the
 * share sits in useSharing, above that choice, so it lasts while the view below changes.
 */
import { StyleSheet, Text } from 'react-native';
import { SafeAreaContainer } from '@/containers/SafeAreaContainer';
import { isBlocked, isReadOnly } from '@/helpers/roomRights';
import i18n from '@/i18n';
import { useAppRoute } from '@/lib/navigation/navigationService';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import type { KnownRoom } from '@/views/roomInfo/params';
import { useStoredRoom } from '@/views/roomInfo/useStoredRoom';
import { SharedFiles } from './SharedFiles';
import { SharedText } from './SharedText';
import { useSharing } from './useSharing';

/** Shows what is about to go into a room, for the user to add their words and to send it. */
export function ShareView() {
	// Null means there is no such room and brings the notice. Undefined leaves the screen empty
	// for the time being.
	const room = useStoredRoom(useAppRoute<'ShareView'>().params.rid);
	return (
		<SafeAreaContainer testID='share-view'>
			{room && <Content room={room} />}
			{room === null && <Notice text={i18n.t('Room_not_found')} />}
		</SafeAreaContainer>
	);
}

function Content({ room }: { room: KnownRoom }) {
	const user = useAppSelector(getUserSelector);
	const posters = useAppSelector(({ permissions }) => permissions['post-readonly']);
	const isClosed = isReadOnly(room, user, posters);
	// Has to stay above the returns, as hooks must run in the same order on each render. It also
	// keeps captions and text alive if the room closes for a while.
	const sharing = useSharing(room, !isClosed && !isBlocked(room));
	// Checked first, so a room that is both blocked and read-only is reported as blocked.
	if (isBlocked(room)) return <Notice text={i18n.t('This_room_is_blocked')} />;
	if (isClosed) return <Notice text={i18n.t('This_room_is_read_only')} />;
	return sharing.files.length ? <SharedFiles room={room} {...sharing} /> : <SharedText {...sharing} />;
}

function Notice({ text }: { text: string }) {
	const { colors } = useTheme();
	return <Text style={[styles.notice, { color: colors.fontDefault }]}>{text}</Text>;
}

const styles = StyleSheet.create({
	notice: {
		...sharedStyles.textBold,
		...sharedStyles.textAlignCenter,
		fontSize: 18,
		marginVertical: 'auto',
		padding: 24
	}
});
