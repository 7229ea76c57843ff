/*
 * Chooses between the composer and a notice that tells why the user can't write. The checks run in
 * a fixed order, and the first that applies decides: on hold, not joined, read-only, blocked, then
 * a federation problem. Joining or resuming goes through one hook, whose callback asks for the
 * focus before it tells the parent. The focus request is kept until the composer is mounted, as
 * the two can come in either order.
 */
import { type ReactNode, type RefObject, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/containers/Button';
import { MessageComposerContainer, type MessageComposerHandle } from '@/containers/MessageComposer';
import { ComposerAttachments } from '@/containers/MessageComposer/attachments/ComposerAttachments';
import { isBlocked } from '@/helpers/roomRights';
import { isRoomFederated, isRoomNativeFederated } from '@/helpers/rooms';
import i18n, { type MessageKey } from '@/i18n';
import { isKeyboardInUse } from '@/platform/input/externalKeyboard';
import { hairlineWidth } from '@/platform/window/windowMetrics';
import { SubscriptionType } from '@/store/enums';
import { useSetting } from '@/store/useSetting';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { JoinCode } from './JoinCode';
import { useJoining } from './subjects/useJoining';
import { type Room, useReadOnly } from './useRoom';

interface RoomFooterProps {
	composer: RefObject<MessageComposerHandle | null>;
	room: Room;
	joined: boolean;
	/** Nobody joins a room while it loads. */
	loading: boolean;
	onJoined(): void;
}

/** Where the user writes, or why they can't. */
export function RoomFooter({ composer, room, joined, loading, onJoined }: RoomFooterProps) {
	// The hooks stand above the early returns, because React needs the same hooks in the same
	// order at each render.
	const readOnly = useReadOnly(room);
	const { attach, goOnWriting } = useFocusOnceThere(composer);
	const { join, resume, isJoining, joinCode } = useJoining(room, () => {
		goOnWriting();
		onJoined();
	});
	const federationProblem = useFederationProblem(room);
	const isLivechat = room.t === SubscriptionType.OMNICHANNEL;
	// Comes before the check for membership, so a room on hold offers to resume even to a user who
	// hasn't joined.
	if (room.onHold) {
		return (
			<Notice text={i18n.t('Chat_is_on_hold')} testID='room-view-chat-on-hold'>
				<Button
					title={i18n.t('Resume')}
					onPress={resume}
					loading={isJoining}
					style={styles.button}
					testID='room-view-chat-on-hold-button'
				/>
			</Notice>
		);
	}
	// Without a join function the notice stays, but has no button.
	if (!joined) {
		return (
			<Notice text={i18n.t('You_are_in_preview_mode')} testID='room-view-join'>
				{join && (
					<Button
						title={i18n.t(isLivechat ? 'Take_it' : 'Join')}
						onPress={join}
						// Customers wait, and a strict workspace may keep their messages back for a minute.
						disabled={loading && !isLivechat}
						loading={isJoining}
						style={styles.button}
						testID='room-view-join-button'
					/>
				)}
				<JoinCode ref={joinCode} rid={room.rid} t={room.t ?? ''} onJoin={onJoined} />
			</Notice>
		);
	}
	// A room that is both read-only and blocked shows only the first text.
	if (readOnly) return <Notice text={i18n.t('This_room_is_read_only')} />;
	if (isBlocked(room)) return <Notice text={i18n.t('This_room_is_blocked')} />;
	if (federationProblem) return <Notice text={i18n.t(federationProblem)} />;
	return (
		<MessageComposerContainer ref={attach}>
			<ComposerAttachments />
		</MessageComposerContainer>
	);
}

/** The button that had the focus goes away. Who uses a keyboard writes next; for others it would only open one. */
function useFocusOnceThere(composer: RefObject<MessageComposerHandle | null>) {
	// Created once by the state initializer, so attach keeps its identity. A new ref callback at
	// each render would make React detach the composer with null and attach it again.
	const [handlers] = useState(() => {
		let isWanted = false;
		const goOn = () => {
			if (isWanted && composer.current) {
				// Cleared before focusing, so one request moves the focus once. If the composer
				// isn't there yet, the request stays and attach fulfils it later.
				isWanted = false;
				composer.current.focus();
			}
		};
		return {
			attach(handle: MessageComposerHandle | null): void {
				composer.current = handle;
				goOn();
			},
			/** The composer may have come before the answer that lets the user write. */
			goOnWriting(): void {
				isWanted = isKeyboardInUse();
				goOn();
			}
		};
	});
	return handlers;
}

/**
 * Gives the key of the text to show, or undefined if nothing is wrong. A federated room that isn't
 * native gets the version text whatever the settings say; for a native one, either setting is
 * enough.
 */
function useFederationProblem(room: Room): MessageKey | undefined {
	const isMatrixEnabled = useSetting('Federation_Matrix_enabled');
	const isServiceEnabled = useSetting('Federation_Service_Enabled');
	if (!room.id || !isRoomFederated(room)) return undefined;
	if (!isRoomNativeFederated(room)) return 'Federation_Matrix_room_description_invalid_version';
	return isMatrixEnabled || isServiceEnabled ? undefined : 'Federation_Matrix_room_description_disabled';
}

function Notice({ text, testID, children }: { text: string; testID?: string; children?: ReactNode }) {
	const { colors } = useTheme();
	const { bottom } = useSafeAreaInsets();
	return (
		<View
			style={[
				styles.notice,
				{ paddingBottom: bottom + 12, backgroundColor: colors.surfaceRoom, borderTopColor: colors.strokeLight }
			]}
			testID={testID}
		>
			<Text style={[styles.text, { color: colors.fontDefault }]}>{text}</Text>
			{children}
		</View>
	);
}

const styles = StyleSheet.create({
	notice: {
		alignItems: 'center',
		gap: 12,
		paddingTop: 12,
		paddingHorizontal: 16,
		borderTopWidth: hairlineWidth
	},
	text: { ...sharedStyles.textMedium, ...sharedStyles.textAlignCenter, fontSize: 16 },
	button: { minWidth: 160, marginBottom: 0 }
});
