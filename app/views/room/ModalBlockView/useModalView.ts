import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { KitAct, KitContextValue, KitEntry } from '@/containers/UIKit/KitContext';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { joinTexts } from '@/i18n/joinTexts';
import { useAppNavigation } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/useOneAtATime';
import { announce } from '@/platform/accessibility';
import { useWorkspace } from '@/server/useWorkspace';
import {
	ContainerTypes,
	ModalActions,
	type ModalData,
	triggerBlockAction,
	triggerCancel,
	triggerSubmitView,
	type ViewEvent,
	viewEvents
} from '@/ui-kit/interactions';
import { errorsOf, initialValuesOf, stateOf } from './formValues';

type Values = Readonly<Record<string, KitEntry>>;

interface Filled {
	/** What the app proposes, in this step or in one before. */
	readonly given: Values;
	/** What the user has filled in, which counts more. */
	readonly own: Values;
}

const valuesOf = ({ given, own }: Filled): Values => ({ ...given, ...own });

/** An app's form: what it shows, what the user has filled in, and what goes between the two. */
export function useModalView(first: ModalData) {
	const navigation = useAppNavigation();
	const workspace = useWorkspace();
	const [data, setData] = useState(first);
	const [errors, setErrors] = useState<Readonly<Record<string, string>>>();
	const [filled, show] = useState<Filled>(() => ({ given: initialValuesOf(first.view.blocks), own: {} }));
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
			// A form that couldn't be sent stays as it is, and can be sent again.
			const answer = await triggerSubmitView({ viewId, appId, payload }, workspace).catch(() => undefined);
			if (answer === ModalActions.CLOSE) leave();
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
