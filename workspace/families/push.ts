/**
 * The devices that want notifications. This workspace keeps their tokens and sends nothing; what it says of its gateway
 * are its settings.
 */
import { randomId } from '../records/ids';
import { type Family, signedIn } from '../server/family';
import { optionalText, text } from '../server/given';
import { invalidParameter, Refusal } from '../server/refusal';
import { isAtLeast } from '../server/version';

/**
 * Tokens are the keys of the store: registering one again overwrites its entry, and it then
 * belongs to whoever registered it last.
 */
export const push: Family = {
	rest: {
		'POST push.token': signedIn(({ records, person, given }) => {
			const type = text(given, 'type');
			if (type !== 'gcm' && type !== 'apn')
				throw invalidParameter('The required "type" body param is missing or invalid.');
			const token = text(given, 'value');
			const isNamed = isAtLeast(records.version, '8.0.0');
			// From 8.0.0 on a missing "id" is refused; older workspaces make one up.
			const result = {
				_id: isNamed ? text(given, 'id') : (optionalText(given, 'id') ?? randomId()),
				appName: text(given, 'appName'),
				userId: person._id,
				enabled: true
			};
			// The type and the VoIP token are stored but left out of the answer.
			records.pushTokens.set(token, { ...result, type, voipToken: optionalText(given, 'voipToken') });
			return { result };
		}),
		'DELETE push.token': signedIn(({ records, person, given }) => {
			const token = text(given, 'token');
			// An unknown token gives undefined here, which equals no id, so it gets the same 404
			// as a token of somebody else.
			if (records.pushTokens.get(token)?.userId !== person._id) throw new Refusal('not-found', 'Token not found', 404);
			records.pushTokens.delete(token);
			return {};
		}),
		'GET push.info': signedIn(({ records: { settings } }) => ({
			pushGatewayEnabled: settings.isOn('Push_enable'),
			defaultPushGateway: settings.isOn('Push_enable_gateway')
		})),
		'POST push.test': signedIn(({ records, person }) => {
			// The store is keyed by token, not by person, so counting one person's devices goes
			// through all entries.
			const tokensCount = [...records.pushTokens.values()].filter(({ userId }) => userId === person._id).length;
			if (!tokensCount) throw new Refusal('error-no-tokens-for-this-user', 'There are no tokens for this user');
			return { tokensCount };
		}, 'test-push-notifications')
	}
};
