/** The forms of a workspace's apps that are open, and what becomes of them. */
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import type { ModalData } from './interactions';

export type Form = Pick<ModalData, 'appId' | 'viewId'>;

export type FormEvent =
	| { readonly errors: unknown }
	/** Another view of it, as the next step when the form had been sent. */
	| { readonly data: ModalData; readonly isNextStep: boolean }
	/** Its work is done, or goes on in a form below it. */
	| { readonly isDone: true; readonly next?: Form };

type Hear = (event: FormEvent) => void;

const open = new Map<string, readonly Hear[]>();

/** Those that have closed as done, as long as their app may have something to say of them after all. */
const done = new Map<string, Hear>();

const idOf = ({ appId, viewId }: Form): string => JSON.stringify([appId, viewId]);

export const isSameForm = (one: Form, other: Form | undefined): boolean => !!other && idOf(one) === idOf(other);

/** False when there is no such form. */
export function tellForm(form: Form, event: FormEvent): boolean {
	const id = idOf(form);
	const reopen = done.get(id);
	// One that has just closed may still be on the screen.
	const hearers = reopen ? [reopen] : (open.get(id) ?? []);
	for (const hear of hearers) hear(event);
	return hearers.length > 0;
}

/** For the screen that shows it. The returned function ends that. */
export function followForm(form: Form, hear: Hear): () => void {
	const id = idOf(form);
	done.delete(id);
	open.set(id, [...(open.get(id) ?? []), hear]);
	return () => {
		const others = (open.get(id) ?? []).filter(one => one !== hear);
		if (others.length) open.set(id, others);
		else open.delete(id);
	};
}

/** An empty reply says that the app is content, but it may think of something. */
export const AFTERTHOUGHT = 10_000;

export function followDoneForm(form: Form, workspace: ConnectedWorkspace, hear: Hear): void {
	const id = idOf(form);
	const once = (event: FormEvent) => {
		forget();
		if (workspace.isCurrent() && !('isDone' in event)) hear(event);
	};
	const forget = () => void (done.get(id) === once && done.delete(id));
	done.set(id, once);
	workspace.later(AFTERTHOUGHT, forget);
}
