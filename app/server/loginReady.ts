import { CalledOff } from '@/lib/waits/CalledOff';
import { onAbort } from '@/lib/waits/onAbort';
import { withLimit } from '@/lib/waits/withLimit';
import { NoAnswerError } from '@/platform/lostNetwork';
import { loginRequest } from '@/store/actions/login';
import { store } from '@/store/holder';
import type { AppClient } from './sdk/client';

/** Whether the user is signed in on a connection that is up. */
export function isLoginReady(): boolean {
	const { login, meteor } = store.getState();
	return login.isAuthenticated && meteor.connected;
}

/** How long what the user does right after a launch waits for the login. */
const LOGIN_LIMIT = 30_000;

export class NotSignedInError extends Error {
	override readonly message = 'Workspace_out_of_reach';
}

/**
 * While a stored session is being taken up, its rooms can be used already. What is called then would be refused. Without a
 * user there is nothing to wait for.
 */
export async function untilSessionIsTakenUp(client: AppClient): Promise<void> {
	const { currentLogin, controller } = client;
	if (!store.getState().login.user.token) return;
	if (!isLoginReady()) hurrySession(client);
	if (currentLogin) return;
	const { signal } = controller;
	if (!(await waitForLoginReady(LOGIN_LIMIT, signal)) && !signal.aborted) throw new NotSignedInError();
}

/** In milliseconds. The user can do nothing else until what they have sent is through. */
const LISTENING_LIMIT = 10_000;
/** A network that is merely slow isn't dead, and a new connection would take longer there than the answer. */
const SLOW_PONG = 6000;
const SUBSCRIPTION_LIMIT = 3000;

/**
 * For what may be answered over the realtime connection alone: the workspace doesn't repeat what it has said there while
 * nobody listened.
 */
export async function untilListening(client: AppClient): Promise<void> {
	const { controller, ddp } = client;
	const { signal } = controller;
	if (!isLoginReady()) hurrySession(client);
	else if (!(await ddp.probe(SLOW_PONG))) await ddp.reopenNow();
	const isReady = await waitForLoginReady(LISTENING_LIMIT, signal);
	if (!isReady) throw signal.aborted ? new CalledOff() : new NoAnswerError();
	await withLimit(ddp.whenSubscribed(), SUBSCRIPTION_LIMIT);
}

/** The next attempt to connect or to sign in may be long in coming. What the user asks for meanwhile brings it at once. */
export function hurrySession(client: AppClient): void {
	const { login, meteor } = store.getState();
	if (!meteor.connected) client.ddp.hurry();
	else if (login.failure && login.user.token) store.dispatch(loginRequest({ resume: login.user.token }));
}

/** Resolves with false when the session isn't usable in time, or when the wait is called off. */
export function waitForLoginReady(timeout: number, signal?: AbortSignal): Promise<boolean> {
	if (signal?.aborted) return Promise.resolve(false);
	if (isLoginReady()) return Promise.resolve(true);
	return new Promise(resolve => {
		const finish = (isReady: boolean) => {
			clearTimeout(timer);
			unsubscribe();
			resolve(isReady);
		};
		const timer = setTimeout(finish, timeout, false);
		const unsubscribe = store.subscribe(() => {
			if (isLoginReady()) finish(true);
		});
		onAbort(signal, () => finish(false));
	});
}
