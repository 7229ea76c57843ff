import { useContext, useRef, useState } from 'react';
import { confirmed, failureText } from '@/helpers/alerts';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { useRenewedState } from '@/lib/react/useRenewedState';
import { showToast } from '@/lib/signals/toast';
import { isNetworkLost } from '@/platform/lostNetwork';
import { connectedWorkspace } from '@/server/connectedWorkspace';
import { videoConfJoin } from '@/services/calls/videoConference';
import { isRefusal, toCallFailure } from '@/store/callFailure';
import { BlockContext } from '@/ui-kit';
import { initialValueOf, type KitElement, textParser } from '@/ui-kit/pieces';
import { entryId, FieldNameContext, type KitAct, KitContext } from './KitContext';

interface ElementState {
	/** The app hasn't answered yet. */
	readonly loading: boolean;
	readonly value: unknown;
	/** The names of that, where they were given with it. */
	readonly chosen?: KitAct['chosen'];
	readonly error?: string;
	/** What a screen reader calls it in a form: its label, and what is wrong. */
	readonly name?: string;
	/**
	 * Tells what keeps a choice itself to begin anew with the value: when the user has thought better of it, when the app
	 * couldn't be told, and when the app proposes or offers something else.
	 */
	readonly attempt: string;
}

type Change = Pick<KitAct, 'value' | 'chosen' | 'isPress' | 'isWritten'>;
type Handler = (change: Change) => Promise<void>;

/** Its app is part of the workspace, and its buttons lead into calls. */
const CONFERENCES = 'videoconf-core';

/**
 * What an element shows, and what is to be done when the user changes it. In a section and among actions the app hears of
 * it at once, elsewhere the surface keeps it. What the app refuses shows nothing: it may have had its reasons, and the
 * element can be pressed again. But nobody is to believe that it has heard of a press that hasn't reached it.
 */
export function useBlockContext(element: KitElement, context?: BlockContext): [ElementState, Handler] {
	const { blockId, actionId = '' } = element;
	const kit = useContext(KitContext);
	const label = useContext(FieldNameContext);
	const [running, setRunning] = useState(0);
	const [refusals, setRefusals] = useState(0);
	const initialValue = initialValueOf(element);
	const proposal = JSON.stringify(initialValue);
	/** What the app was told last, where the surface keeps no values. It counts until the app proposes something else. */
	const [told, setTold] = useRenewedState<(Change & { readonly proposal?: string }) | undefined>(undefined, proposal);
	const latest = useRef<unknown>(undefined);
	const kept = kit.values?.[entryId(element)] ?? (told?.proposal === proposal ? told : undefined);
	const attempt = `${refusals} ${proposal} ${JSON.stringify(element.options?.map(option => option.value))}`;
	// Ids come from outside, and may be called like what every object has.
	const error = actionId && kit.errors && Object.hasOwn(kit.errors, actionId) ? kit.errors[actionId] : undefined;

	async function wait(work: unknown): Promise<void> {
		// What is kept at once needs no sign of it.
		if (!work) return;
		setRunning(count => count + 1);
		await Promise.resolve(work).catch(() => undefined);
		setRunning(count => count - 1);
	}

	const beginAnew = () => setRefusals(count => count + 1);

	async function tell(change: Change): Promise<void> {
		const { appId = kit.appId } = element;
		const act = { ...change, blockId, appId, actionId, viewId: kit.viewId };
		latest.current = act;
		try {
			await kit.action?.(act);
			if (latest.current === act) setTold({ ...change, proposal });
		} catch (error) {
			const { status } = toCallFailure(error);
			if (isNetworkLost(error) || (status !== undefined && !isRefusal(error))) showToast(failureText(error));
			// The user may have chosen something else since.
			if (latest.current === act) beginAnew();
		}
	}

	async function handle(change: Change): Promise<void> {
		if (context !== BlockContext.SECTION && context !== BlockContext.ACTION) {
			await wait(kit.state?.({ ...change, blockId, appId: element.appId, actionId }));
			return;
		}
		const conference = element.appId === CONFERENCES ? blockId : undefined;
		const workspace = conference && connectedWorkspace();
		if (element.confirm && !(await isMeant(element.confirm))) {
			beginAnew();
			return;
		}
		if (conference && workspace) {
			await wait(videoConfJoin(conference, {}, workspace));
			return;
		}
		await wait(tell(change));
	}

	const name = joinTexts('details', label, error) || undefined;
	const { value = initialValue, chosen } = kept ?? {};
	return [{ loading: running > 0, value, chosen, error, name, attempt }, handle];
}

const isMeant = ({ title, text, confirm, deny }: NonNullable<KitElement['confirm']>) =>
	confirmed({
		title: textParser([title]),
		message: textParser([text]),
		confirmationText: textParser([confirm]) || i18n.t('Confirm'),
		dismissText: textParser([deny]) || i18n.t('Cancel')
	});
