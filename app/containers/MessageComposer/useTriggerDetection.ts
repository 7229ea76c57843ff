import { useCallback, useEffect } from 'react';
import { useDispatch } from 'react-redux';
import { activeDatabase } from '@/database/manager';
import { type Debounced, useDebounce } from '@/lib/waits/debounce';
import { textInputDebounceTime } from '@/lib/waits/inputTimes';
import { userTyping } from '@/store/actions/room';
import { SubscriptionType } from '@/store/enums';
import { useRoomContext } from '../room/RoomContext';
import { findCommandCall, findTrigger, NO_AUTOCOMPLETE } from './autocomplete';
import type { ComposerText } from './ComposerText';
import { useAutocompleteType, useFocused, useMessageComposerApi } from './composerStore';
import { findCommand } from './findCommand';

interface TriggerDetection {
	/** After each pause in typing: tells the room that the user types, and finds out what could be completed. */
	detectTrigger: Debounced<[]>;
	/** At once: what was found for one word must not take the place of another. */
	closeBesideWord(): void;
	/** The text is on its way, and the others see it in a moment. Who goes away has stopped, too. */
	endTyping(): void;
}

export function useTriggerDetection(text: ComposerText): TriggerDetection {
	const { rid, t, tmid, sharing } = useRoomContext();
	const { setAutocompleteParams } = useMessageComposerApi();
	const type = useAutocompleteType();
	const focused = useFocused();
	const dispatch = useDispatch();

	const findHere = () =>
		findTrigger(text.entry, { takesCommands: !sharing, takesCannedResponses: t === SubscriptionType.OMNICHANNEL });

	async function detect(): Promise<void> {
		const { entry, changes } = text;
		if (rid && !sharing) dispatch(userTyping(rid, entry.text !== '', tmid ? { tmid } : {}));
		if (!entry.text || !focused) {
			setAutocompleteParams(NO_AUTOCOMPLETE);
			return;
		}
		const trigger = findHere();
		const call = trigger.type === '/' ? findCommandCall(entry.text) : undefined;
		const command = call && (await findCommand(call.name, activeDatabase()));
		if (text.changes !== changes) return;
		if (!call || !command) setAutocompleteParams(trigger);
		else if (command.providesPreview) {
			setAutocompleteParams({ text: call.name, type: '/preview', params: call.params });
		}
	}

	const detectTrigger = useDebounce(detect, textInputDebounceTime);
	const endTyping = useCallback(() => {
		detectTrigger.stop();
		if (rid && !sharing) dispatch(userTyping(rid, false));
	}, [detectTrigger, dispatch, rid, sharing]);
	useEffect(() => endTyping, [endTyping]);
	return {
		detectTrigger,
		endTyping,
		closeBesideWord() {
			const isSameKind = type === null || findHere().type === (type === '/preview' ? '/' : type);
			if (!isSameKind) setAutocompleteParams(NO_AUTOCOMPLETE);
		}
	};
}
