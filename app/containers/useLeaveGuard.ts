import type { NavigationAction, NavigationProp, ParamListBase } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { loadedRow } from '@/database/lookups/loadedRow';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { mayDiscard } from '@/helpers/unsavedForms';
import { guardForm, holdBack, holdsBack, leaveForms } from '@/lib/navigation/leaveGuard';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { currentWorkspace } from '@/server/connectedWorkspace';

/** Where the action came from: what closes the sheet around the screen is no business of the screen's own stack. */
function holderOf(
	navigation: NavigationProp<ParamListBase>,
	{ source }: NavigationAction
): NavigationProp<ParamListBase> {
	const isHere = !source || navigation.getState().routes.some(({ key }) => key === source);
	const outer = navigation.getParent();
	return isHere || !outer ? navigation : holderOf(outer, { type: '', source });
}

interface Concern {
	/** The room whose settings or the like these are. */
	readonly rid?: string;
	/** Longer texts, which are offered back when the workspace ends the session. */
	readonly words?: () => string;
}

/**
 * Asks before the screen closes with something unsaved, whatever closes it. A screen whose fields keep their texts to
 * themselves gives a function that looks. What concerns a room can't be saved any more once the user has lost it, and nobody
 * is asked then. The returned function lets it go from now on: what was written has been saved, or
 * the user has said that they don't want it.
 */
export function useLeaveGuard(isUnsaved: boolean | (() => boolean), { rid, words }: Concern = {}): () => void {
	const navigation = useAppNavigation();
	const [workspace] = useState(currentWorkspace);
	const holds = useRef(isUnsaved);
	holds.current = isUnsaved;
	const latestWords = useRef(words);
	latestWords.current = words;

	useEffect(() => {
		let isOpen = true;
		const isLost = () => !!rid && !!workspace && !loadedRow(workspace.database.get(SUBSCRIPTIONS_TABLE), rid);
		const form = {
			// Whoever signs out is asked nothing.
			isUnsaved: () =>
				currentWorkspace() === workspace &&
				!isLost() &&
				(typeof holds.current === 'function' ? holds.current() : holds.current),
			letGo: () => {
				holds.current = false;
			},
			words: () => latestWords.current?.() ?? ''
		};
		const forget = guardForm(form);
		const stop = navigation.addListener('beforeRemove', event => {
			if (!holdsBack(form)) return;
			event.preventDefault();
			const question = holdBack();
			if (!question) return;
			const leave = () => {
				// It is on the screen for a moment yet, and nobody is to ask about it again.
				form.letGo();
				// What was being saved may have closed the screen by itself.
				if (isOpen) holderOf(navigation, event.data.action).dispatch(event.data.action);
				question.goOn?.();
			};
			void mayDiscard().then(isAgreed => isAgreed && leaveForms(leave));
		});
		return () => {
			isOpen = false;
			forget();
			stop();
		};
	}, [navigation, workspace, rid]);
	return () => {
		holds.current = false;
	};
}
