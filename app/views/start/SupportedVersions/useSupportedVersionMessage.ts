/*
 * Turns the support document in the store into texts ready to show. The message holds keys, which
 * are looked up in the texts of one language, and placeholders in the result are filled from the
 * workspace, the user and the message itself.
 */
import { getUserSelector } from '@/store/selectors';
import { useAppSelector } from '@/store/useAppSelector';
import { useSetting } from '@/store/useSetting';

const DAY = 86_400_000;

type Values = Readonly<Record<string, string | number | null | undefined>>;

interface Message {
	readonly title?: string;
	readonly subtitle?: string;
	readonly description?: string;
	readonly link?: string;
}

/** What the workspace's document has to say now, in the user's language; null when there is nothing. */
export function useSupportedVersionMessage(): Message | null {
	const { message, i18n, expiration = '' } = useAppSelector(state => state.supportedVersions);
	const { name, server, version } = useAppSelector(state => state.server);
	const user = useAppSelector(getUserSelector);
	const useRealName = useSetting('UI_Use_Real_Name');
	const siteName = useSetting('Site_Name');
	// Comes after the hooks, which have to run in the same order on every render.
	if (!message || !i18n) return null;

	// The message's own params are spread last and so win over the values above them. Days are
	// cut, not rounded: 10.5 gives 10.
	const values: Values = {
		instance_username: useRealName ? user.name : user.username,
		instance_email: user.emails?.[0]?.address,
		instance_ws_name: siteName || name,
		instance_domain: server,
		remaining_days: Math.trunc((new Date(expiration).getTime() - Date.now()) / DAY),
		instance_version: version,
		...message.params
	};
	// English steps in for a whole missing language, not for a single missing text, which stays
	// undefined.
	const texts = i18n[user.language || 'en'] ?? i18n.en;
	const textOf = (key = '') => texts?.[key] && applyParams(texts[key], values);
	return {
		title: textOf(message.title),
		subtitle: textOf(message.subtitle),
		description: textOf(message.description),
		link: message.link
	};
}

/** What is known to have no value becomes nothing; other braces belong to the text. */
const applyParams = (text: string, values: Values): string =>
	text.replace(/\{\{([^{}]+)\}\}/g, (place, name: string) =>
		Object.hasOwn(values, name) ? String(values[name] ?? '') : place
	);
