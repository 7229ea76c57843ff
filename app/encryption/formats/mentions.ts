import { Q } from '@nozbe/watermelondb';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { withLimit } from '@/lib/waits/withLimit';
import type { ConnectedWorkspace } from '@/server/connectedWorkspace';
import { SubscriptionType } from '@/store/enums';
import { membersOf } from '../roomMembers';

/** What a workspace may know of an encrypted text, so that it can notify people. */
export interface E2EMentions {
	readonly e2eUserMentions: readonly string[];
	readonly e2eChannelMentions: readonly string[];
}

interface WrittenText {
	readonly rid: string;
	readonly msg?: string | null;
}

/** A mark, and what may be a name. What the workspace takes for one doesn't count: it would get whole sentences. */
const MENTION = /(^|\s|>)([@#])([\p{L}\p{M}\p{N}_.:@-]{1,100})/gmu;

const GROUPS = ['all', 'here'];

/** The message waits so long, in milliseconds, for the names of those who may be mentioned. */
const PATIENCE = 2000;

/** Nothing when the workspace isn't to know. It is told only names that it has itself, and no other word behind a mark. */
export async function getE2EEMentions(
	{ rid, msg }: WrittenText,
	workspace: ConnectedWorkspace
): Promise<E2EMentions | undefined> {
	if (!workspace.settings.E2E_Enabled_Mentions || !msg) return undefined;
	const found = Array.from(msg.matchAll(MENTION), ([, before = '', mark = '', text = '']) => {
		const name = text.replace(/[.:@-]+$/, '');
		return { mark, name, written: before.trim() + mark + name };
	});
	if (!found.length) return { e2eUserMentions: [], e2eChannelMentions: [] };
	const members = await withLimit(membersOf(rid, workspace), PATIENCE);
	const people = new Set([...GROUPS, ...(members ?? []).map(({ username = '' }) => username.toLowerCase())]);
	const isNamed = Q.where('name', Q.oneOf(found.map(({ name }) => name)));
	const rooms = await workspace.database.get(SUBSCRIPTIONS_TABLE).query(isNamed).fetch();
	const channels = new Set(rooms.filter(({ t }) => t !== SubscriptionType.DIRECT).map(({ name }) => name));
	return {
		e2eUserMentions: found.flatMap(({ mark, name, written }) =>
			mark === '@' && people.has(name.toLowerCase()) ? written : []
		),
		e2eChannelMentions: found.flatMap(({ mark, name, written }) => (mark === '#' && channels.has(name) ? written : []))
	};
}
