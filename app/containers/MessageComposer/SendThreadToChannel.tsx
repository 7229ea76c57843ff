/*
 * Shows a checkbox in threads that decides whether the reply goes to the room too. The value lives
 * in the composer's state: `useDefault` fills it from the account's preference and the thread's
 * record, and a press overwrites it and marks it as chosen by the user. As long as that mark
 * stands, no default touches the value.
 */
import { Q } from '@nozbe/watermelondb';
import { useEffect } from 'react';
import { StyleSheet, Text } from 'react-native';
import { CustomIcon } from '@/containers/CustomIcon';
import { THREADS_TABLE } from '@/database/tables';
import i18n from '@/i18n';
import { compareServerVersion } from '@/lib/compareServerVersion';
import { Pressable } from '@/platform/elements/Pressable';
import { keepsFocus } from '@/platform/input/keepFocus';
import { useWorkspace } from '@/server/useWorkspace';
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { useRoomContext } from '../room/RoomContext';
import { useAlsoSendThreadToChannel, useComposerState, useMessageComposerApi } from './composerStore';
import { useEmojiKeyboard } from './EmojiKeyboard';

/** Lets a reply in a thread show among the room's messages as well. */
export function SendThreadToChannel() {
	const { colors } = useTheme();
	const { tmid } = useRoomContext();
	const { showEmojiSearchbar } = useEmojiKeyboard();
	const { setAlsoSendThreadToChannel } = useMessageComposerApi();
	const isChecked = useAlsoSendThreadToChannel();
	// Called before the early return, so the default is also kept up to date while the emoji
	// search hides the checkbox.
	useDefault();

	if (!tmid || showEmojiSearchbar) return null;
	return (
		<Pressable
			{...keepsFocus}
			onPress={() => setAlsoSendThreadToChannel(!isChecked, true)}
			accessibilityRole='checkbox'
			accessibilityLabel={i18n.t('Message_composer_Send_to_channel')}
			aria-checked={isChecked}
			style={styles.row}
			testID='message-composer-send-to-channel'
		>
			<CustomIcon
				name={isChecked ? 'checkbox-checked' : 'checkbox-unchecked'}
				size={24}
				color={isChecked ? colors.strokeHighlight : colors.fontDefault}
				testID={isChecked ? 'send-to-channel-checked' : 'send-to-channel-unchecked'}
			/>
			<Text style={[styles.label, { color: colors.fontDefault }]}>{i18n.t('Message_composer_Send_to_channel')}</Text>
		</Pressable>
	);
}

/** What the user's account says about replies; nothing on workspaces that don't know this preference. */
function usePreference(): string | undefined {
	// The version goes first: on 4.8.0 the result is 'never' whatever the account holds, from
	// 5.0.0 on it is the account's own value.
	return useAppSelector(state =>
		compareServerVersion(state.server.version, 'lowerThan', '5.0.0')
			? 'never'
			: getUserSelector(state).alsoSendThreadToChannel
	);
}

/** Whether the user wants every reply in the room. It holds anew for each of them. */
export function useAlwaysSendsToChannel(): boolean {
	const { tmid } = useRoomContext();
	return usePreference() === 'always' && !!tmid;
}

/**
 * Keeps the composer's value at the default for as long as the user hasn't chosen. It runs anew
 * when the thread, the database or the preference changes.
 */
function useDefault(): void {
	const { tmid } = useRoomContext();
	const { database } = useWorkspace();
	const { setAlsoSendThreadToChannel } = useMessageComposerApi();
	const getState = useComposerState();
	const preference = usePreference();

	useEffect(() => {
		if (!tmid) return;
		const set = (isUsual: boolean) => {
			// The state is read at the moment of the call, since a count can arrive long after the
			// effect ran and the user may have chosen in between.
			if (!getState().hasChosenChannel) setAlsoSendThreadToChannel(isUsual);
		};
		if (preference === 'always' || preference === 'never') set(preference === 'always');
		// 'always' and 'never' are settled by now and need no query. A missing preference also
		// ends here, with the value left as it was.
		if (preference !== 'default') return;
		// The reply that begins a thread tells the room of it.
		// Not throttled: the library's throttle drops the last change.
		const threads = database.get(THREADS_TABLE).query(Q.where('id', tmid)).observeCount(false);
		// No record gives a count of 0 and checks the box; once the thread is stored the count is
		// 1 and the box is cleared. The subscription stays open for this change, until the effect
		// runs again or the component goes.
		const observed = threads.subscribe(count => set(count === 0));
		return () => observed.unsubscribe();
	}, [database, getState, preference, setAlsoSendThreadToChannel, tmid]);
}

const styles = StyleSheet.create({
	row: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 8, marginBottom: 12 },
	label: { ...sharedStyles.textRegular, fontSize: 14 }
});
