/**
 * A small identity provider, as an organisation has one beside its workspace. It knows the same people. It answers at the
 * workspace's port under another name of this machine, so to browsers it is a site of its own.
 */
import { randomId } from './ids';
import type { Records } from './records';

export const siteOf = ({ settings }: Records): string => new URL(String(settings.value('Site_Url'))).origin;

export const providerOf = (records: Records): string => siteOf(records).replace('localhost', '127.0.0.1');

/** Who has just signed in at the provider, by the ticket that it gave them for the workspace. Each counts once. */
export class Tickets {
	private readonly names = new Map<string, string>();

	issue(username: string): string {
		const ticket = `ST-${randomId(20)}`;
		this.names.set(ticket, username);
		return ticket;
	}

	redeem(ticket: string): string | undefined {
		const name = this.names.get(ticket);
		this.names.delete(ticket);
		return name;
	}
}

/** Lets people sign in there by every way that has a button. */
export function offerIdentityProvider(records: Records): void {
	const address = `${providerOf(records)}/identity`;
	records.loginServices = [
		{ _id: 'saml', service: 'saml', buttonLabelText: 'staff', clientConfig: { provider: 'staff' } },
		{ _id: 'cas', service: 'cas', buttonLabelText: 'campus' },
		{
			_id: 'badge',
			service: 'badge',
			name: 'badge',
			custom: true,
			clientId: 'sorvel',
			serverURL: address,
			authorizePath: '/login',
			scope: 'openid'
		}
	];
	records.settings.change('CAS_enabled', true);
	records.settings.change('CAS_login_url', `${address}/login`);
}
