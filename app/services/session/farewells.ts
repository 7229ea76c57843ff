/**
 * Whoever signs out while the workspace is out of reach is still signed in there, and their messages go on coming to this
 * device, whoever has it by then. So the workspace is told until it has heard, also after a new start. What that takes is
 * stored encrypted, as the login was before.
 */
import * as v from 'valibot';
import UserPreferences from '@/database/userPreferences';
import log from '@/lib/log';
import { FAREWELLS_KEY } from '@/lib/storageKeys';
import { retryDelay } from '@/lib/waits/retryDelay';
import { pushModule } from '@/platform/pushModules';
import { createClient } from '@/server/createClient';
import { loginHeaders } from '@/server/httpIdentity';
import { requestHeaders } from '@/server/sdk/settings';
import { isRefusal } from '@/store/callFailure';
import { takePushToken } from './push';
import { findOtherAddress, getStoredLogin, isSignedInTo } from './storedSession';

const farewell = v.object({
	server: v.string(),
	/** The login, and the password before the workspace if there is one. */
	headers: v.record(v.string(), v.string()),
	/** By which it reaches this device. */
	pushToken: v.nullable(v.string()),
	/** When the user has left. */
	since: v.number()
});
type Farewell = v.InferOutput<typeof farewell>;

const PAUSES = { first: 10_000, longest: 10 * 60_000 };

/** By then workspaces have long forgotten a session that nobody uses. */
const LONGEST_SESSION = 90 * 24 * 60 * 60_000;

/** Resolves after the first attempt, and never rejects: the user leaves all the same. */
export async function sayFarewell(server: string, { id, token }: ReturnType<typeof getStoredLogin>): Promise<void> {
	// The other address of the same workspace needs it.
	const pushToken = findOtherAddress(id, server) ? null : takePushToken(server);
	if (!id || !token) return;
	const headers = { ...requestHeaders(server), ...loginHeaders({ id, token }) };
	const left = { server, headers, pushToken, since: Date.now() };
	// The last run of the app may have begun with it.
	if (unheard().some(one => isSame(one, left))) return;
	keep([...unheard(), left]);
	await tell(left);
}

/** Call it once, at the start. */
export function repeatFarewells(): void {
	for (const left of unheard()) void tell(left);
	silencePushes();
}

let silenced = '';

/** Of whoever has left. Call it, too, when somebody has signed in. */
export function silencePushes(): void {
	const left = unheard().flatMap(({ server }) => (isSignedInTo(server) ? [] : server));
	if (silenced === JSON.stringify(left)) return;
	silenced = JSON.stringify(left);
	pushModule()?.silenceWorkspaces(left).catch(log);
}

async function tell(left: Farewell, pause = retryDelay(0, PAUSES)): Promise<void> {
	if (await isHeard(left)) keep(unheard().filter(one => !isSame(one, left)));
	else setTimeout(() => void tell(left, retryDelay(pause, PAUSES)), pause);
}

async function isHeard({ server, headers, pushToken, since }: Farewell): Promise<boolean> {
	if (Date.now() - since > LONGEST_SESSION) return true;
	// A link can lead back into the very session that they have left.
	if (isSignedInTo(server) && getStoredLogin(server).token === headers['X-Auth-Token']) return true;
	const session = createClient(server);
	session.client.headers = headers;
	try {
		// Whoever has signed in there again is to be reached.
		if (pushToken && !isSignedInTo(server)) await answered(session.del('push.token', { token: pushToken }));
		await answered(session.post('logout', {}));
		return true;
	} catch (error) {
		log(error);
		return false;
	}
}

/** A refusal will do: the session has ended already. */
async function answered(request: Promise<unknown>): Promise<void> {
	try {
		await request;
	} catch (error) {
		if (!isRefusal(error)) throw error;
	}
}

const isSame = (one: Farewell, other: Farewell): boolean =>
	one.headers['X-Auth-Token'] === other.headers['X-Auth-Token'];

const unheard = (): readonly Farewell[] => UserPreferences.getMap(FAREWELLS_KEY, v.array(farewell)) ?? [];

function keep(farewells: readonly Farewell[]): void {
	try {
		if (farewells.length) UserPreferences.setMap(FAREWELLS_KEY, farewells);
		else UserPreferences.removeItem(FAREWELLS_KEY);
	} catch (error) {
		// The store may be full. It is told as long as the app runs.
		log(error);
	}
	silencePushes();
}
