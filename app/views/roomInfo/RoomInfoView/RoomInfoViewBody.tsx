/*
 * Chooses the details that fit the subject: a person's roles, time zone and custom fields, a
 * livechat's own layout, or the texts of any other room. The whole subject is handed on, and each
 * layout takes from it what it needs.
 */
import { StyleSheet, View } from 'react-native';
import i18n from '@/i18n';
import { CustomFields, Item, ItemLabel, RoomInfoTag, RoomInfoTagContainer, Timezone } from './items';
import { Livechat } from './Livechat';
import { RoomInfoABAC } from './RoomInfoABAC';
import type { Subject } from './useSubject';

export function RoomInfoViewBody(subject: Subject) {
	// A person comes first, whatever the type of the room; only after that does 'l' set a livechat
	// apart from other rooms.
	if (subject.isDirect) return <Direct {...subject} />;
	return subject.room.t === 'l' ? <Livechat {...subject} /> : <Channel {...subject} />;
}

function Channel({ room }: Subject) {
	const { description, topic, announcement, broadcast, abacAttributes, teamMain } = room;
	// `||` and not `??`, so that an empty text is replaced by the notice as well as a missing one.
	// Broadcast has no such notice: its content is undefined when the room isn't one.
	return (
		<View style={styles.body}>
			<Item
				label={i18n.t('Description')}
				content={description || missing('description')}
				testID='room-info-view-description'
			/>
			<Item label={i18n.t('Topic')} content={topic || missing('topic')} testID='room-info-view-topic' />
			<Item
				label={i18n.t('Announcement')}
				content={announcement || missing('announcement')}
				testID='room-info-view-announcement'
			/>
			<Item
				label={i18n.t('Broadcast')}
				content={broadcast ? i18n.t('Broadcast_hint') : undefined}
				testID='room-info-view-broadcast'
			/>
			<RoomInfoABAC abacAttributes={abacAttributes} teamMain={teamMain} />
		</View>
	);
}

/** In italics, so that it isn't taken for the text itself. */
const missing = (label: 'description' | 'topic' | 'announcement') =>
	`__${i18n.t('No_label_provided', { label: i18n.t(label) })}__`;

function Direct({ user: { roles, utcOffset, customFields } }: Subject) {
	// `!!` turns a length of 0 into false; React Native can't render a bare number outside a Text.
	// In test ids the spaces of a role become hyphens, so "team lead" gives 'user-role-team-lead'.
	return (
		<View style={styles.body}>
			{!!roles?.length && (
				<View style={styles.roles} testID='user-roles'>
					<ItemLabel label={i18n.t('Roles')} />
					<RoomInfoTagContainer>
						{roles.map(role => (
							<RoomInfoTag key={role} name={role} testID={`user-role-${role.replaceAll(' ', '-')}`} />
						))}
					</RoomInfoTagContainer>
				</View>
			)}
			<Timezone utcOffset={utcOffset} />
			<CustomFields customFields={customFields} />
		</View>
	);
}

const styles = StyleSheet.create({
	body: { paddingVertical: 8 },
	roles: { paddingHorizontal: 16, paddingVertical: 10, gap: 8 }
});
