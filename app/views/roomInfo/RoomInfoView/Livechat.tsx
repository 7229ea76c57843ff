/*
 * Lays out the details of a livechat in two groups, the customer's and the conversation's. Most
 * come straight from the visitor and the room that are passed in; the department is known there
 * only by its id, so its name is asked of the workspace and filled in by a later render.
 */
import { View } from 'react-native';
import i18n from '@/i18n';
import { joinTexts } from '@/i18n/joinTexts';
import { getDepartmentInfo } from '@/server/calls/livechat';
import { useCaughtUp } from '@/server/useCaughtUp';
import { CustomFields, Item, Timezone, Title } from './items';
import type { Subject } from './useSubject';

/** Who the customer is, and what the agents know of the chat. */
export function Livechat({ room, visitor }: Subject) {
	const department = useDepartmentName(room.departmentId);
	// The visitor may be absent, so each of their details is read with `?.` and may be undefined.
	// Several addresses or phone numbers become one text with a line for each.
	return (
		<View>
			<Title title={i18n.t('User')} />
			<Timezone utcOffset={visitor?.utc} />
			<Item label={i18n.t('Username')} content={visitor?.username} />
			<Item label={i18n.t('Email')} content={visitor?.visitorEmails?.map(({ address }) => address).join('\n')} />
			<Item label={i18n.t('Phone')} content={visitor?.phone?.map(({ phoneNumber }) => phoneNumber).join('\n')} />
			<Item label={i18n.t('IP')} content={visitor?.ip} />
			<Item label={i18n.t('OS')} content={visitor?.os} />
			<Item label={i18n.t('Browser')} content={visitor?.browser} />
			<CustomFields customFields={visitor?.livechatData} />
			<Title title={i18n.t('Conversation')} />
			<Item label={i18n.t('Agent')} content={room.servedBy?.username} />
			<Item label='Facebook' content={room.facebook?.page?.name} />
			<Item label='SMS' content={room.sms ? 'SMS Enabled' : undefined} />
			<Item label={i18n.t('Topic')} content={room.topic} />
			<Item label={i18n.t('Tags')} content={joinTexts('list', ...(room.tags ?? []))} />
			<Item label={i18n.t('Department')} content={department} />
			<CustomFields customFields={room.livechatData} />
		</View>
	);
}

/**
 * Without an id nothing is requested. Then, as before an answer or when it has no department, the
 * result is undefined.
 */
function useDepartmentName(id: string | null | undefined): string | undefined {
	return useCaughtUp(workspace => id && getDepartmentInfo(id, workspace), [id])?.department?.name;
}
