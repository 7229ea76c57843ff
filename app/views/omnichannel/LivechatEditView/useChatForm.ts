import { useMemo, useState } from 'react';
import type { CustomFields } from '@/database/models/values';
import type { getVisitorInfo, LivechatRoomData } from '@/server/calls/livechat';
import type { LivechatRoom } from '../params';

export type Visitor = Partial<NonNullable<Awaited<ReturnType<typeof getVisitorInfo>>['visitor']>>;

/** The workspace's own fields may have the names of the built-in ones, and those of customers the names of those of chats. */
type Part = 'contact' | 'chat' | 'visitorFields' | 'roomFields';

type Texts = Readonly<Record<string, string>>;

/** What is known of the customer and the chat, under what the user has typed. Only that is sent. */
export function useChatForm(room: LivechatRoom, visitor: Visitor) {
	const [typed, setTyped] = useState<Readonly<Record<Part, Texts>>>({
		contact: {},
		chat: {},
		visitorFields: {},
		roomFields: {}
	});
	const [initialTags] = useState<readonly string[]>(room.tags ?? []);
	const [tags, setTags] = useState(initialTags);
	const known: Readonly<Record<Part, Texts>> = {
		contact: {
			name: visitor.name ?? '',
			email: visitor.visitorEmails?.[0]?.address ?? '',
			phone: visitor.phone?.[0]?.phoneNumber ?? ''
		},
		chat: { topic: room.topic ?? '' },
		visitorFields: textsOf(visitor.livechatData),
		roomFields: textsOf(room.livechatData)
	};
	const { phone, ...contact } = typed.contact;
	return {
		field: (part: Part, name: string) => ({
			value: typed[part][name] ?? known[part][name] ?? '',
			onChangeText: (text: string) => setTyped(all => ({ ...all, [part]: { ...all[part], [name]: text } }))
		}),
		tags,
		setTags,
		/** Another object after each change. */
		edits: useMemo(() => ({ typed, tags }), [typed, tags]),
		isChanged: tags !== initialTags || Object.values(typed).some(texts => Object.keys(texts).length),
		guestData: {
			_id: visitor._id ?? '',
			...contact,
			// To whom an SMS goes isn't changed here.
			...(phone !== undefined && !room.sms && { phone }),
			livechatData: typed.visitorFields
		},
		/** A colleague may have tagged the chat meanwhile. */
		roomDataWith: (present: readonly string[]): LivechatRoomData => ({
			_id: room.rid,
			...typed.chat,
			...(tags !== initialTags && { tags: withChanges(present, initialTags, tags) }),
			livechatData: typed.roomFields
		})
	};
}

/** What has been taken out and what has been added between `before` and `after`, done to another list. */
function withChanges(list: readonly string[], before: readonly string[], after: readonly string[]): string[] {
	const left = list.filter(one => after.includes(one) || !before.includes(one));
	return [...new Set([...left, ...after.filter(one => !before.includes(one))])];
}

const textsOf = (fields: CustomFields | null | undefined): Texts =>
	Object.fromEntries(Object.entries(fields ?? {}).map(([name, value]) => [name, String(value ?? '')]));
