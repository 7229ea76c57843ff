/** The outside services by which a workspace lets people sign in. */
import * as v from 'valibot';
import { type Checked, checkOrThrow } from '@/lib/schema';
import { canSignInWithApple } from '@/platform/appleSignIn';
import fetchWithHeaders from '@/server/httpIdentity';
import { setLoginServices } from '@/store/actions/login';
import { store } from '@/store/holder';
import { type LoginService, sentLoginService } from '@/store/types';
import { providers } from './externalLogin';

const servicesReply = v.looseObject({
	success: v.optional(v.boolean()),
	services: v.optional(v.array(sentLoginService))
});

/** Puts those into the store that this app can open: none when the workspace doesn't tell. */
export async function getLoginServices(server: string, signal?: AbortSignal): Promise<void> {
	// A failed request and a reply of the wrong shape both end as an empty list.
	const services = await fetchServices(server, signal).catch(() => []);
	// An aborted request has also become an empty list by now, and storing that would wipe the
	// services already there. Of two services with the same name, the later one stays.
	if (!signal?.aborted) store.dispatch(setLoginServices(Object.fromEntries(services)));
}

export function determineAuthType({
	name,
	service,
	custom,
	showButton
}: Checked<typeof sentLoginService>): LoginService['authType'] | 'not_supported' {
	// A missing `showButton` counts as shown; only an explicit false sends a custom service on to
	// the checks below.
	if (custom && showButton !== false) return 'oauth_custom';
	if (service === 'saml' || service === 'cas') return service;
	// The name goes before the service: `{ name: 'ours', service: 'github' }` is looked up as
	// `ours`.
	const key = name || service || '';
	if (key === 'apple' && canSignInWithApple()) return key;
	return providers.has(key) ? 'oauth' : 'not_supported';
}

async function fetchServices(server: string, signal?: AbortSignal): Promise<(readonly [string, LoginService])[]> {
	const reply = await fetchWithHeaders(`${server}/api/v1/settings.oauth`, { signal }, response => response.json());
	const { success, services = [] } = checkOrThrow(servicesReply, reply, 'settings.oauth');
	// A reply without `success` counts as a refusal too.
	if (!success) return [];
	return services.flatMap(service => {
		// This becomes the key in the store, so a service with none of the three is dropped.
		const name = service.name || service.buttonLabelText || service.service;
		const authType = determineAuthType(service);
		return name && authType !== 'not_supported' ? [[name, { ...service, name, authType }] as const] : [];
	});
}
