import { memo, useEffect, useEffectEvent } from 'react';
import { StyleSheet, Text } from 'react-native';
import { useDispatch } from 'react-redux';
import { VQActivityIndicator } from '@/containers/ActivityIndicator';
import { MessageSeparator } from '@/containers/message/MessageSeparator';
import { Touch } from '@/containers/Touch';
import i18n, { type MessageKey } from '@/i18n';
import { type LoaderType, MessageTypeLoad } from '@/services/messages/loaderRows';
import { roomHistoryRequest } from '@/store/actions/room';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';

const LABELS: Record<LoaderType, MessageKey> = {
	[MessageTypeLoad.MORE]: 'Load_More',
	[MessageTypeLoad.PREVIOUS_CHUNK]: 'Load_Older',
	[MessageTypeLoad.NEXT_CHUNK]: 'Load_Newer'
};

interface LoadMoreProps {
	rid: string;
	/** The letter of the room's type. */
	t: string;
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
		const isLoading = useAppSelector(({ room }) => room.historyLoaders.includes(loaderId));
		const request = () => dispatch(roomHistoryRequest({ rid, t, loaderId }));

		const requestFirst = useEffectEvent(() => {
			if (runOnRender && !isLoading) request();
		});
		useEffect(() => requestFirst(), []);

		return (
			<>
				<MessageSeparator ts={dateSeparator} unread={showUnreadSeparator} />
				<Touch onPress={request} disabled={isLoading} style={styles.area}>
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
	area: { alignItems: 'center', justifyContent: 'center', height: 48 },
	spinner: { padding: 0 },
	label: { ...sharedStyles.textMedium, fontSize: 16 }
});
