import { CommonActions } from '@react-navigation/native';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { entryId, type KitAct, type KitContextValue } from '@/containers/UIKit/KitContext';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { tellFailure } from '@/helpers/alerts';
import { mayDiscard } from '@/helpers/unsavedForms';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { NavigationService, useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { announce } from '@/platform/accessibility';
import { noteScreen } from '@/platform/input/firstMoment';
import { isNetworkLost } from '@/platform/lostNetwork';
import { useWorkspace } from '@/server/useWorkspace';
import {
	ContainerTypes,
	endActsIn,
	ModalActions,
	triggerBlockAction,
	triggerCancel,
	triggerSubmitView
} from '@/ui-kit/interactions';
import { type Form, type FormEvent, followDoneForm, followForm, isSameForm, tellForm } from '@/ui-kit/openForms';
import { placeInFront, whenBackAt } from '@/ui-kit/place';
import { errorsOf, type Filled, initialValuesOf, keptThrough, stateOf } from './formValues';

const valuesOf = ({ given, own }: Filled) => ({ ...given, ...own });

/** An app's form: what it shows, what the user has filled in, and what goes between the two. */
export function useModalView() {
	const navigation = useAppNavigation();
	const { key, params } = useAppRoute<'ModalBlockView'>();
	const { data: first, previous, reopened } = params;
	const workspace = useWorkspace();
	const [data, setData] = useState(first);
	/** How often the form has gone on to its next step. */
	const [step, setStep] = useState(0);
	const [errors, setErrors] = useState<Readonly<Record<string, string>>>();
	const [filled, show] = useState<Filled>(
		() => reopened?.filled ?? { given: initialValuesOf(first.view.blocks), own: {} }
	);
	/** What a press in the same moment sends. */
	const latest = useRef(filled);
	const values = useMemo(() => valuesOf(filled), [filled]);
	const { isBusy, run } = useOneAtATime();
	const end = useRef<'closed' | 'done'>(undefined);
	const [place] = useState(placeInFront);
	const answers = () => Object.values(latest.current.own);
	const isFilled = () => answers().some(({ isPress }) => !isPress);
	const words = () => answers().flatMap(({ isWritten, value }) => (isWritten && value ? [value] : []));
	useLeaveGuard(() => !end.current && isFilled(), { words: () => words().join('\n\n') });
	const { appId, viewId, view, mid } = data;

	function change(changes: Partial<Filled>): void {
		latest.current = { ...latest.current, ...changes };
		show(latest.current);
	}
	const keep = ({ appId: _, viewId: __, ...entry }: KitAct) =>
		change({ own: { ...latest.current.own, [entryId(entry)]: entry } });
	const state = () => stateOf(valuesOf(latest.current));

	const hear = useEffectEvent((event: FormEvent) => {
		if ('isDone' in event) {
			finish(event.next);
		} else if ('errors' in event) {
			const told = errorsOf(event.errors);
			setErrors(told);
			announce(joinTexts('sentences', ...Object.values(told)));
		} else {
			const { blocks } = event.data.view;
			const { given, own } = latest.current;
			change({
				given: { ...given, ...initialValuesOf(blocks) },
				own: keptThrough(own, view.blocks, blocks, event.isNextStep)
			});
			setData(event.data);
			if (!event.isNextStep) return;
			// What was wrong before has been taken by now.
			setErrors(undefined);
			setStep(count => count + 1);
			// "Delete" may stand now where "Next" has been pressed.
			noteScreen();
		}
	});
	useEffect(() => {
		const form = { appId: first.appId, viewId: first.viewId };
		const stop = followForm(form, event => hear(event));
		return () => {
			stop();
			if (end.current !== 'done') endActsIn(form);
		};
	}, [first.appId, first.viewId]);
	useEffect(() => {
		if (reopened) hear(reopened.event);
	}, [reopened]);

	/** The app hears of it at once. A choice that it hasn't heard of isn't sent with the form either. */
	const action: KitContextValue['action'] = async act => {
		const { actionId = '', blockId, value, isPress } = act;
		const id = entryId(act);
		const before = latest.current.own[id];
		keep(act);
		const kept = latest.current.own[id];
		const container = { type: ContainerTypes.VIEW, id: viewId };
		const fields = { actionId, blockId, value, isPress, appId, container, ...(typeof mid === 'string' && { mid }) };
		try {
			await triggerBlockAction(fields, workspace);
		} catch (error) {
			const { [id]: now, ...others } = latest.current.own;
			// The user may have chosen something else since.
			if (now === kept) change({ own: before ? { ...others, [id]: before } : others });
			throw error;
		}
	};

	/** Another screen may have come to the front meanwhile, and stays there. */
	function leave(): void {
		if (navigation.isFocused()) {
			navigation.goBack();
			return;
		}
		navigation.dispatch(({ routes, ...stack }) => {
			const others = routes.filter(route => route.key !== key);
			return CommonActions.reset({ ...stack, routes: others, index: others.length - 1 });
		});
	}

	/** With the steps that have led here, unless it goes on in one of them. */
	function finish(next?: Form): void {
		if (end.current) return;
		end.current = 'done';
		const time = Date.now();
		followDoneForm({ appId, viewId }, workspace, event =>
			whenBackAt(place, time, () =>
				NavigationService.push('ModalBlockView', { data, reopened: { filled: latest.current, event } })
			)
		);
		if (previous && !isSameForm(previous, next)) tellForm(previous, { isDone: true, next });
		leave();
	}

	const submit = () =>
		run(async () => {
			const payload = { view: { id: viewId, state: state() } };
			try {
				const answer = await triggerSubmitView({ viewId, appId, payload }, workspace);
				if (!answer || answer === ModalActions.CLOSE) finish();
			} catch (error) {
				// The form stays as it is, and can be sent again.
				if (!end.current) tellFailure(error, isNetworkLost(error) ? undefined : i18n.t('Request_failed'));
			}
		});

	function close(): void {
		if (end.current) return;
		end.current = 'closed';
		leave();
		const shown = { ...view, id: viewId, state: state() };
		triggerCancel({ appId, viewId, view: shown, isCleared: true }, workspace).catch(() => undefined);
	}

	/** Where there is nothing to send, closing is how the app gets the answers. */
	const cancel = async () => {
		if (!view.submit || !isFilled() || (await mayDiscard())) close();
	};

	return { data, step, errors, values, isSubmitting: isBusy, action, keep, submit, close: cancel };
}
