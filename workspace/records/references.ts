/** What a text refers to: people, channels, web pages and other messages, which it then quotes. */
import { canSee, may } from './access';
import type { Attachment, Mention, Message } from './messages';
import { previewOf } from './pages';
import type { Person } from './people';
import type { Records } from './records';
import type { Room } from './rooms';

type References = Pick<Message, 'mentions' | 'channels' | 'urls'> & { quotes: Attachment[] };

export function referencesOf(records: Records, person: Person, room: Room, text: string): References {
	// A mark inside code is code.
	const prose = text.replace(/```[\s\S]*?```|`[^`\n]*`/g, ' ');
	const site = String(records.settings.value('Site_Url'));
	const links = [...new Set<string>(prose.match(/https?:\/\/[^\s<>()[\]]+/g) ?? [])];
	const quotes = links.flatMap<Attachment>(link => quote(records, person, link) ?? []);
	return {
		mentions: names(prose, '@').flatMap(name => mention(records, person, room, name) ?? []),
		channels: names(prose, '#').flatMap(name => {
			const channel = records.rooms.named(name);
			return channel && canSee(records, person, channel) ? { _id: channel._id, name } : [];
		}),
		urls: links.filter(link => !quotes.some(one => one.message_link === link)).map(link => previewOf(link, site)),
		quotes
	};
}

function names(prose: string, mark: '@' | '#'): string[] {
	const found = prose.matchAll(new RegExp(`(?:^|[^\\w@#/])${mark}([\\w.-]*\\w)`, 'g'));
	return [...new Set([...found].map(([, name = '']) => name))];
}

function mention(records: Records, author: Person, room: Room, name: string): Mention | undefined {
	if (name === 'all' || name === 'here') {
		return may(records, author, room, `mention-${name}`) ? { _id: name, username: name, type: 'group' } : undefined;
	}
	const person = records.people.named(name);
	if (!person?.username) {
		const team = records.rooms.named(name);
		return team?.teamMain && team.teamId ? { _id: team.teamId, username: name, name, type: 'team' } : undefined;
	}
	return { _id: person._id, username: person.username, name: person.name, type: 'user' };
}

/**
 * A link to a message of this workspace, by whatever address the client reaches it. Nobody gets to read by
 * quoting what they may not see.
 */
function quote(records: Records, person: Person, link: string): Attachment | undefined {
	const id = /[?&]msg=(\w+)/.exec(link)?.[1];
	const quoted = id ? records.messages.find(id) : undefined;
	const room = quoted && records.rooms.find(quoted.rid);
	if (!quoted || !room || !canSee(records, person, room)) return undefined;
	return {
		...quoteOf(quoted),
		message_link: link,
		// One quote inside another, no deeper.
		attachments: quoted.attachments?.map(({ attachments, ...one }) => one)
	};
}

/** A message as another one shows it. */
export const quoteOf = ({ msg, u, ts }: Message): Attachment => ({
	text: msg,
	author_name: u.username,
	author_icon: `/avatar/${u.username}`,
	ts
});
