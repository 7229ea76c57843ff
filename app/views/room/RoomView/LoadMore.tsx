/*
 * Draws a row in place of messages that have yet to be loaded, and requests them when pressed or,
 * if told to, by itself. Both ways dispatch the same request under the loader's id, and the
 * store's list of running loaders decides between label and spinner. Automatic requests need a
 * connection and a login, and the wait before a repeated one is worked out from the wait before.
 */
import { memo, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch } from 'react-redux';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { MessageSeparator } from '@/containers/message/MessageSeparator';
import { Touch } from '@/containers/Touch';
import i18n, { type MessageKey } from '@/i18n';
import { retryDelay } from '@/lib/waits/retryDelay';
import { type LoaderType, MessageTypeLoad } from '@/services/messages/history/loaderRows';
import { roomHistoryRequest } from '@/store/actions/room';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

/**
 * Typed over all kinds of loader, so a new kind without a label doesn't compile.
 */
const LABELS: Record<LoaderType, MessageKey> = {
	[MessageTypeLoad.MORE]: 'Load_More',
	[MessageTypeLoad.PREVIOUS_CHUNK]: 'Load_Older',
	[MessageTypeLoad.NEXT_CHUNK]: 'Load_Newer'
};

interface LoadMoreProps {
	rid: string;
	/** The letter of the room's type. */
	t: string;
	/**
	 * Ties the request to the spinner, so rows shown together need different ids.
	 */
	loaderId: string;
	type: LoaderType;
	/** Nobody has to press it: it loads when it comes near. */
	runOnRender: boolean;
	dateSeparator?: Date;
	showUnreadSeparator: boolean;
}

/** Stands for messages that aren't on this device yet. */
export const LoadMore = memo(
	({ rid, t, loaderId, type, runOnRender, dateSeparator, showUnreadSeparator }: LoadMoreProps) => {
		const { colors } = useTheme();
		const dispatch = useDispatch();
		// Selects a plain boolean, so loaders starting or ending elsewhere don't redraw this row.
		const isLoading = useAppSelector(({ room }) => room.historyLoaders.includes(loaderId));
		const request = () => dispatch(roomHistoryRequest({ rid, t, loaderId }));

		const isConnected = useAppSelector(({ meteor, login }) => meteor.connected && login.isAuthenticated);
		// Sends the latest rid, t and loaderId without making them dependencies, so a change in
		// them doesn't restart the timer.
		const loadByItself = useEffectEvent(request);
		// Milliseconds before the next automatic attempt. Kept in a ref, as it must outlast single
		// runs of the effect and needs no redraw.
		const wait = useRef(0);
		useEffect(() => {
			// After a lost connection the first attempt goes out without delay again, whatever the
			// failures before had added.
			if (!isConnected) wait.current = 0;
			if (!runOnRender || !isConnected || isLoading) return;
			// The first attempt waits 0 ms. Its request turns isLoading on; when that goes off and
			// the row is still here, the effect runs again with retryDelay(0) as the wait.
			const timer = setTimeout(loadByItself, wait.current);
			// What has come takes this one's place: if it still stands here afterwards, the attempt has failed.
			wait.current = retryDelay(wait.current);
			// Also drops a waiting attempt when a press has started the loading in the meantime,
			// or when the row is gone.
			return () => clearTimeout(timer);
		}, [runOnRender, isConnected, isLoading]);

		return (
			<>
				<MessageSeparator ts={dateSeparator} unread={showUnreadSeparator} />
				<Touch onPress={request} disabled={isLoading} rectButtonStyle={styles.row} style={styles.area}>
					{isLoading ? (
						<VQActivityIndicator color={colors.fontSecondaryInfo} style={styles.spinner} />
					) : (
						<Text style={[styles.label, { color: colors.fontTitlesLabels }]}>{i18n.t(LABELS[type])}</Text>
					)}
				</Touch>
			</>
		);
	}
);
LoadMore.displayName = 'LoadMore';

const styles = StyleSheet.create({
	row: { width: '100%' },
	area: { alignItems: 'center', justifyContent: 'center', height: 48 },
	spinner: { padding: 0 },
	label: { ...sharedStyles.textMedium, fontSize: 16 }
});
