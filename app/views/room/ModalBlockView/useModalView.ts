import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { KitAct, KitContextValue } from '@/containers/UIKit/KitContext';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { joinTexts } from '@/i18n/joinTexts';
import { NavigationService, useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/useOneAtATime';
import { announce } from '@/platform/accessibility';
import { useWorkspace } from '@/server/useWorkspace';
import {
	ContainerTypes,
	ModalActions,
	triggerBlockAction,
	triggerCancel,
	triggerSubmitView,
	type ViewEvent,
	viewEvents
} from '@/ui-kit/interactions';
import type { ModalBlockViewParams } from '../params';
import { errorsOf, type Filled, initialValuesOf, stateOf } from './formValues';

const valuesOf = ({ given, own }: Filled) => ({ ...given, ...own });

/** An app's form: what it shows, what the user has filled in, and what goes between the two. */
export function useModalView({ data: first, reopened }: ModalBlockViewParams) {
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const [data, setData] = useState(first);
	const [errors, setErrors] = useState<Readonly<Record<string, string>>>();
	const [filled, show] = useState<Filled>(
		() => reopened?.filled ?? { given: initialValuesOf(first.view.blocks), own: {} }
	);
	/** What a press in the same moment sends. */
	const latest = useRef(filled);
	const values = useMemo(() => valuesOf(filled), [filled]);
	const { isBusy, run } = useOneAtATime();
	const isClosed = useRef(false);
	useLeaveGuard(() => !isClosed.current && Object.keys(latest.current.own).length > 0);
	const { appId, viewId, view, mid } = data;

	function change(changes: Partial<Filled>): void {
		latest.current = { ...latest.current, ...changes };
		show(latest.current);
	}
	const keep = ({ actionId = '', blockId = 'default', value }: KitAct) =>
		change({ own: { ...latest.current.own, [actionId]: { blockId, value } } });
	const state = () => stateOf(valuesOf(latest.current));

	const hear = useEffectEvent((event: ViewEvent) => {
		if ('errors' in event) {
			const told = errorsOf(event.errors);
			setErrors(told);
			announce(joinTexts('sentences', ...Object.values(told)));
		} else {
			setData(event.data);
			change({ given: { ...latest.current.given, ...initialValuesOf(event.data.view.blocks) } });
		}
	});
	useEffect(() => {
		const listen = (event: ViewEvent) => hear(event);
		viewEvents.on(first.viewId, listen);
		return () => viewEvents.off(first.viewId, listen);
	}, [first.viewId]);
	useEffect(() => {
		if (reopened) hear(reopened.event);
	}, [reopened]);

	/** The app hears of it at once. A choice that it hasn't heard of isn't sent with the form either. */
	const action: KitContextValue['action'] = async act => {
		const { actionId = '', blockId, value } = act;
		const before = latest.current.own[actionId];
		keep(act);
		const kept = latest.current.own[actionId];
		const container = { type: ContainerTypes.VIEW, id: viewId };
		const fields = { actionId, blockId, value, appId, container, ...(typeof mid === 'string' && { mid }) };
		try {
			await triggerBlockAction(fields, workspace);
		} catch (error) {
			const { [actionId]: now, ...others } = latest.current.own;
			// The user may have chosen something else since.
			if (now === kept) change({ own: before ? { ...others, [actionId]: before } : others });
			throw error;
		}
	};

	/** Another screen may have come to the front meanwhile, and the form goes when that has gone. */
	function leave(): void {
		if (isClosed.current) return;
		isClosed.current = true;
		if (navigation.isFocused()) navigation.goBack();
		else navigation.addListener('focus', () => navigation.isFocused() && navigation.goBack());
	}

	const submit = () =>
		run(async () => {
			const payload = { view: { id: viewId, state: state() } };
			let isDone = false;
			const reopen = (event: ViewEvent) => {
				if (isDone) NavigationService.push('ModalBlockView', { data, reopened: { filled: latest.current, event } });
			};
			// A form that couldn't be sent stays as it is, and can be sent again.
			const answer = await triggerSubmitView({ viewId, appId, payload }, workspace, reopen).catch(() => undefined);
			if (answer === ModalActions.CLOSE) {
				// One that the user has closed meanwhile stays closed.
				isDone = !isClosed.current;
				leave();
			}
			// What was wrong before has been taken by now.
			if (answer === ModalActions.UPDATE) setErrors(undefined);
		});

	function close(): void {
		if (isClosed.current) return;
		leave();
		const shown = { ...view, id: viewId, state: state() };
		triggerCancel({ appId, viewId, view: shown, isCleared: true }, workspace).catch(() => undefined);
	}

	return { data, errors, values, isSubmitting: isBusy, action, keep, submit, close };
}
