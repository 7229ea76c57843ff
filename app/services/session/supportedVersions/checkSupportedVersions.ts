/** Whether the app still goes with a workspace's version, and what is to be said about it now. */
import type { SupportedVersionsDocument, SupportedVersionsMessage } from '@/lib/supportedVersions';
import type { SupportedVersionsState } from '@/store/types';
import { builtInDocument } from './builtInDocument';

interface Checked {
	readonly supportedVersions?: SupportedVersionsDocument | null;
	readonly serverVersion: string;
}

export function checkSupportedVersions({ supportedVersions, serverVersion }: Checked): SupportedVersionsState {
	const { versions, exceptions, messages, i18n } = laterOf(supportedVersions);
	const isMeant = isOfLine(serverVersion);
	const entry = versions.find(isMeant);
	const exception = exceptions?.versions?.find(isMeant);
	const expiration = exception?.expiration ?? entry?.expiration;
	const message = getMessage({
		messages: exception?.messages ?? (exception && exceptions?.messages) ?? entry?.messages ?? messages,
		expiration
	});
	return { status: statusOf(expiration, message), message, i18n: message && i18n, expiration };
}

/** The most urgent message whose time has come. A day after the end there is nothing left to warn of. */
export function getMessage({
	messages = [],
	expiration
}: {
	readonly messages?: readonly SupportedVersionsMessage[];
	readonly expiration?: string;
}): SupportedVersionsMessage | undefined {
	if (!expiration) return undefined;
	const hours = hoursUntil(expiration);
	if (hours <= -24) return undefined;
	return [...messages]
		.sort((one, other) => one.remainingDays - other.remainingDays)
		.find(({ remainingDays }) => remainingDays * 24 >= hours);
}

/** Whole hours; below zero once the time has passed. */
export const hoursUntil = (time: string | Date): number =>
	Math.trunc((new Date(time).getTime() - Date.now()) / 3_600_000);

/** A version that no document mentions is a new one, and supported. */
function statusOf(expiration?: string, message?: SupportedVersionsMessage): SupportedVersionsState['status'] {
	if (expiration && new Date(expiration).getTime() < Date.now()) return 'expired';
	return message ? 'warn' : 'supported';
}

function laterOf(own?: SupportedVersionsDocument | null): SupportedVersionsDocument {
	const isOutdated = own?.timestamp && builtInDocument.timestamp && own.timestamp < builtInDocument.timestamp;
	return own && !isOutdated ? own : builtInDocument;
}

/** Support ends for all versions together that differ in their last number only. */
function isOfLine(serverVersion: string): (entry: { readonly version: string }) => boolean {
	const [major, minor] = numbersOf(serverVersion);
	if (major === undefined) throw new Error('Server version not found');
	return ({ version }) => {
		const [listedMajor, listedMinor = 0] = numbersOf(version);
		return listedMajor === major && (minor === undefined || listedMinor === minor);
	};
}

/** Without the letters that may stand around them. */
const numbersOf = (version: string): number[] => /\d+(?:\.\d+){0,2}/.exec(version)?.[0].split('.').map(Number) ?? [];
