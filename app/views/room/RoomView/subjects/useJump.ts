/*
 * Finds out where a message is and brings the user there. A jump starts from a pressed link or
 * from the screen's parameters, and one abort signal accompanies it through lookup, loading and
 * scrolling, checked again after the waits. A message of this list is scrolled to; for others the
 * jump is handed to the screen of another room, a thread or the thread's room. That last screen
 * gets the message's id as a parameter and goes through the same steps itself.
 */
import { CommonActions } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { failureText, showErrorAlert } from '@/helpers/alerts';
import i18n from '@/i18n';
import { parseAddress } from '@/lib/addresses/addresses';
import log from '@/lib/log';
import { ROOM, useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useStableHandlers } from '@/lib/react/useStableHandlers';
import { showToast } from '@/lib/signals/toast';
import { isNetworkLost } from '@/platform/lostNetwork';
import { whenIdle } from '@/platform/whenIdle';
import { NotSignedInError } from '@/server/loginReady';
import { loadSurroundingMessages } from '@/services/messages/history/chunks';
import type { MessageInfo } from '@/services/messages/lookups';
import { RoomServices } from '@/services/messages/roomServices';
import { toCallFailure } from '@/store/callFailure';
import type { RoomViewParams } from '../../params';
import { resolveJumpAnchor } from '../MessageList/anchor';
import type { RoomScreen } from '../useRoomScreen';
import type { RoomHandlers } from './RoomHandlers';
import { useNavToRoom } from './useDiscussions';
import type { JumpCover } from './useJumpCover';
import { useNavToThread } from './useThreads';

type JumpToMessage = (messageId: string, signal?: AbortSignal) => Promise<void>;

/** Takes the user to a message, wherever it is: in this list, in a thread, in the thread's room or in another room. */
export function useJump(screen: RoomScreen): RoomHandlers {
	const { workspace, list, params, cover, isComplete } = screen;
	const { rid, tmid } = params;
	const { startJump, cancelJumpToMessage } = cover;
	const navToThread = useNavToThread(screen);
	const navToRoom = useNavToRoom();
	const showInRoom = useShowInRoom(rid);

	// The default starts a new jump when no signal is given or it is undefined. A jump asked for
	// by parameters brings the signal it got earlier.
	async function jumpToMessage(messageId: string, signal = startJump(), isFromReply = false): Promise<void> {
		try {
			const message = await RoomServices.getMessageInfo(messageId, workspace);
			if (signal.aborted) return;
			if (!message) cancelJumpToMessage();
			else if (isHere(message)) await showHere(message, signal);
			else if (message.rid !== rid) {
				// The order of the cases matters: past this one the message is in this room but
				// not in this list, so it is in a thread or, seen from a thread, in the room
				// itself.
				if (!(await navToRoom(message.rid, { jumpToMessageId: message.id, signal }))) cancelJumpToMessage();
			} else if (message.tmid) await navToThread(message, signal);
			else showInRoom(message.id);
		} catch (error) {
			// A jump that was called off ends without a word, even if its lookup failed.
			if (signal.aborted) return;
			if (isFromReply && toCallFailure(error).data?.errorType === 'error-not-allowed') {
				showErrorAlert(i18n.t('The_room_does_not_exist'), i18n.t('Room_not_found'));
			} else {
				log(error);
				// A lost connection or missing sign-in says nothing about the message, so the user
				// is told the real cause instead of 'not found'.
				const isOutOfReach = isNetworkLost(error) || error instanceof NotSignedInError;
				showToast(isOutOfReach ? failureText(error) : i18n.t('Message_not_found'));
			}
			cancelJumpToMessage();
		}
	}

	// On the screen of thread 'T1' just replies with that `tmid` are here. On the room's screen a
	// reply isn't, even though its `rid` fits.
	const isHere = (message: MessageInfo): boolean =>
		tmid ? message.tmid === tmid : message.rid === rid && !message.tmid;

	async function showHere(message: MessageInfo, signal: AbortSignal): Promise<void> {
		const isInWindow = list.current?.isMessageInWindow(message.id) ?? false;
		// A thread does without an anchor. In the room the loader is listed after the spread, so
		// that it replaces the one of the same name and is bound to this workspace.
		const anchor = tmid
			? undefined
			: await resolveJumpAnchor(rid, message, isInWindow, {
					...RoomServices,
					loadSurroundingMessages: place => loadSurroundingMessages(place, workspace)
				});
		if (signal.aborted) return;
		const isReached = await list.current?.jumpToMessage(message.id, signal, anchor);
		if (signal.aborted) return;
		// The jump ends whether or not the message was reached. A list that is gone by now counts
		// as not reached.
		cancelJumpToMessage();
		if (!isReached) showToast(i18n.t('Message_not_found'));
	}

	/** Follows a link to a message. */
	async function jumpToMessageByUrl(link?: string, isFromReply?: boolean): Promise<void> {
		// A link that is missing, can't be parsed or has no `msg` is ignored; '?msg=abc' gives
		// 'abc'.
		const messageId = link && parseAddress(link)?.searchParams.get('msg');
		if (messageId) await jumpToMessage(messageId, undefined, isFromReply);
	}

	// These are dependencies of the effect below; functions that change with each render would run
	// it each time.
	const stable = useStableHandlers({ jumpToMessage, navToThread });
	// What is still to come in would push the message out of sight, and in a thread it may be the message itself.
	useRequestedJump(isComplete, cover, stable.jumpToMessage, stable.navToThread);

	return { jumpToMessage: (link, isQuoted) => void jumpToMessageByUrl(link, isQuoted).catch(log) };
}

/**
 * The screen's parameters may name a message or a thread, when it is opened and again later. Each counts once and is then
 * taken away, so that the same place can be asked for again.
 */
function useRequestedJump(
	isReady: boolean,
	{ startJump }: JumpCover,
	jumpToMessage: JumpToMessage,
	navToThread: ReturnType<typeof useNavToThread>
): void {
	const navigation = useAppNavigation();
	const { jumpToMessageId, jumpToThreadId } = useAppRoute<'RoomView'>().params ?? {};
	const requested = useRef<AbortSignal>(undefined);

	useEffect(() => {
		if (!jumpToMessageId && !jumpToThreadId) return;
		// The jump begins as soon as it is asked for, even if the list isn't ready. The signal
		// waits in the ref, so a second run of the effect doesn't start another jump.
		requested.current ??= startJump();
		if (!isReady) return;
		const signal = requested.current;
		requested.current = undefined;
		// Clearing the parameters runs the effect once more, which then returns at its first line.
		// The ids needed below are kept by this run's closure.
		navigation.setParams({ jumpToMessageId: undefined, jumpToThreadId: undefined });
		whenIdle(() => {
			if (signal.aborted) return;
			// If both are named, the message wins.
			if (jumpToMessageId) void jumpToMessage(jumpToMessageId, signal);
			else navToThread({ tmid: jumpToThreadId }, signal).catch(log);
		});
	}, [isReady, jumpToMessageId, jumpToThreadId, startJump, jumpToMessage, navToThread, navigation]);
}

/** From a thread's screen back to that of its room, which lies below it, and there to the message. */
function useShowInRoom(rid: string): (messageId: string) => void {
	const navigation = useAppNavigation();
	return jumpToMessageId => {
		const { routes } = navigation.getState();
		// A thread's screen has the same name and `rid`, so `tmid` tells them apart. The search
		// runs from the top of the stack down.
		const room = routes.findLast(({ name, params }) => {
			const shown = params as RoomViewParams | undefined;
			return name === ROOM && shown?.rid === rid && !shown.tmid;
		});
		if (room) {
			// Removes the screens above the room: with three routes and the room at index 1, it
			// pops 3 - 1 - 1 = 1.
			navigation.pop(routes.length - 1 - routes.indexOf(room));
			// `source` aims the parameters at the room's own route. Its effect for requested jumps
			// then takes over.
			navigation.dispatch({ ...CommonActions.setParams({ jumpToMessageId }), source: room.key });
		} else navigation.replace(ROOM, { rid, jumpToMessageId });
	};
}
