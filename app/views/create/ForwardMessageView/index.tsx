/*
 * Shows a picker of rooms above a preview of the message, with the send button in the navigation
 * header. useForwarding holds the chosen rooms and does the sending; the picker feeds it, and the
 * header reads from it whether sending is possible now. The header belongs to the navigator, so
 * its buttons are handed over through options and have to be set again when that answer changes.
 */
import { useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import * as HeaderButton from '@/containers/Header/components/HeaderButton';
import { MessageContainer } from '@/containers/message';
import { MessageRoomProvider } from '@/containers/room/MessageRoomProvider';
import type { MessageRecord } from '@/database/models/workspace/MessageRecord';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useTheme } from '@/theme/ThemeContext';
import { FormFrame } from '../FormFrame';
import { SelectPersonOrChannel } from './SelectPersonOrChannel';
import { useForwarding } from './useForwarding';

/** Shows a message to people in other rooms. */
export function ForwardMessageView() {
	const { message } = useAppRoute<'ForwardMessageView'>().params;
	const { setRooms, send, canSend } = useForwarding(message);
	useHeader(canSend, send);
	return (
		<FormFrame testID='forward-message-view'>
			<SelectPersonOrChannel onRoomSelect={setRooms} />
			<MessagePreview message={message} />
		</FormFrame>
	);
}

function useHeader(canSend: boolean, onSend: () => void): void {
	const navigation = useAppNavigation();
	const { colors } = useTheme();
	// useForwarding returns a new send function on each render. Were it listed directly in the
	// effect below, the header options would be set after every render.
	const { send } = useStableHandlers({ send: onSend });
	const title = i18n.t('Forward_message');
	// A layout effect runs before the screen is painted, so the title and the buttons are there
	// from the first frame.
	useLayoutEffect(() => {
		navigation.setOptions({
			title,
			headerLeft: () => <HeaderButton.CloseModal />,
			headerRight: () => (
				<HeaderButton.Container>
					<HeaderButton.Item
						title={i18n.t('Send')}
						color={canSend ? colors.fontHint : colors.fontSecondaryInfo}
						disabled={!canSend}
						onPress={send}
						testID='forward-message-view-send'
					/>
				</HeaderButton.Container>
			)
		});
	}, [navigation, title, canSend, colors, send]);
}

/** Nothing in it can be pressed. */
function MessagePreview({ message }: { message: MessageRecord & { readonly rid?: string } }) {
	// The message component gets its user, server address and room from a provider, which has to
	// be supplied here because the preview stands outside a room screen.
	const user = useAppSelector(getUserSelector);
	const baseUrl = useAppSelector(({ server }) => server.server);
	return (
		<View style={styles.preview}>
			<MessageRoomProvider user={user} baseUrl={baseUrl} rid={message.rid}>
				<MessageContainer item={message} isPreview />
			</MessageRoomProvider>
		</View>
	);
}

// A message brings the padding of a list's row, the form has one already.
const styles = StyleSheet.create({ preview: { marginHorizontal: -12, pointerEvents: 'none' } });
