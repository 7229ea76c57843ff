import log from '@/lib/log';
import { store } from '@/store/holder';

/** What a workspace may know of an encrypted text, so that it can notify people. */
export interface E2EMentions {
	readonly e2eUserMentions: readonly string[];
	readonly e2eChannelMentions: readonly string[];
}

const USUAL_NAME = '[0-9a-zA-Z-_.]+';

/** Nothing when the workspace isn't to know. */
export function getE2EEMentions(text: string | null | undefined): E2EMentions | undefined {
	const { E2E_Enabled_Mentions: mayBeKnown, UTF8_User_Names_Validation: name } = store.getState().settings;
	if (!mayBeKnown || !text) return undefined;
	const find = (pattern: (name: string) => string) =>
		Array.from(text.matchAll(patternOf(pattern, name)), ([mention]) => mention.trim());
	return {
		e2eUserMentions: find(name => `(^|\\s|>)@(${name})(@(${name}))?(:[0-9a-zA-Z-_.]+)?`),
		e2eChannelMentions: find(name => `(^|\\s|>)#(${name})(@(${name}))?`)
	};
}

/** The workspace's own pattern for names may be none. */
function patternOf(pattern: (name: string) => string, name: unknown): RegExp {
	if (typeof name === 'string' && name) {
		try {
			return new RegExp(pattern(name), 'gm');
		} catch (error) {
			log(error);
		}
	}
	return new RegExp(pattern(USUAL_NAME), 'gm');
}
