import type { SupportedVersionsDocument } from '@/lib/supportedVersions';
import { publicKey as mockKey, signed } from '../../../../workspace/server/signature';
import { checkSupportedVersions, getMessage } from './checkSupportedVersions';
import { verifyJWT } from './verifyJWT';

jest.mock('@/lib/buildSettings', () => ({
	...jest.requireActual('@/lib/buildSettings'),
	get SUPPORTED_VERSIONS_KEY() {
		return mockKey();
	}
}));

const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();

const document = (fields: Partial<SupportedVersionsDocument>): SupportedVersionsDocument => ({
	timestamp: '2099-01-01T00:00:00Z',
	versions: [],
	messages: [{ remainingDays: 15, title: 'general' }],
	i18n: { en: {} },
	...fields
});

const titleFor = (serverVersion: string, fields: Partial<SupportedVersionsDocument>) => {
	const { status, message } = checkSupportedVersions({ supportedVersions: document(fields), serverVersion });
	return [status, message?.title];
};

const soon = inHours(100);
const own = [{ remainingDays: 15, title: 'own' }];

test.each<[string, string, Partial<SupportedVersionsDocument>, [string, string?]]>([
	['of the same line', '7.6.3', { versions: [{ version: '7.6.0', expiration: soon }] }, ['warn', 'general']],
	['with a suffix', '7.6.0-rc.1', { versions: [{ version: 'v7.6', expiration: soon }] }, ['warn', 'general']],
	[
		'with a message of its own',
		'7.6.3',
		{ versions: [{ version: '7.6.1', expiration: soon, messages: own }] },
		['warn', 'own']
	],
	[
		'that is past its end',
		'7.6.3',
		{ versions: [{ version: '7.6.0', expiration: inHours(-1) }] },
		['expired', 'general']
	],
	['that nobody has listed yet', '8.9.0', { versions: [{ version: '7.6.0', expiration: inHours(-1) }] }, ['supported']],
	[
		'with an exception',
		'7.6.3',
		{
			versions: [{ version: '7.6.0', expiration: inHours(-99) }],
			exceptions: { versions: [{ version: '7.6.0', expiration: soon }], messages: own }
		},
		['warn', 'own']
	],
	[
		'whose document is older than the app',
		'7.6.3',
		{ timestamp: '2001-01-01T00:00:00Z', versions: [{ version: '7.6.0', expiration: inHours(-1) }] },
		['supported']
	]
])('a version %s', (_, serverVersion, fields, expected) => {
	expect(titleFor(serverVersion, fields)).toEqual([expected[0], expected[1]]);
});

test.each([
	[16 * 24 + 1, undefined],
	[10 * 24, 15],
	[23, 1],
	[-23, 1],
	[-25, undefined]
])('%d hours before the end the message for so many days counts: %s', (hours, days) => {
	const messages = [{ remainingDays: 15 }, { remainingDays: 1 }];
	expect(getMessage({ messages, expiration: inHours(hours) })?.remainingDays).toBe(days);
});

test('only what the trusted issuer has signed is read', async () => {
	const token = signed({ versions: [], note: 'ü' });
	expect(await verifyJWT(token)).toEqual({ versions: [], note: 'ü' });

	const [header, , signature] = token.split('.');
	const [, otherPayload] = signed({ versions: ['other'] }).split('.');
	const unsigned = Buffer.from('{"alg":"none"}').toString('base64url');
	for (const forged of [
		`${header}.${otherPayload}.${signature}`,
		`${unsigned}.${otherPayload}.${signature}`,
		`${header}.${otherPayload}`,
		`${header}..${signature}`,
		'no token',
		undefined
	]) {
		expect(await verifyJWT(forged)).toBeNull();
	}
});
