/*
 * Edits a visitor's contact data together with the topic, tags and custom fields of their chat.
 * The form hook holds the values and gives each input its props, while other hooks say which tags
 * and custom fields are offered. Saving sends both parts in one call and leaves the screen only if
 * nothing was changed meanwhile. One ordered list of the fields lets the return key walk through
 * them and save at the end.
 */
import { useRef } from 'react';
import { StyleSheet, Text, type TextInput } from 'react-native';
import { Button } from '@/containers/Button';
import { useTitle } from '@/containers/Header/useTitle';
import { MultiSelect } from '@/containers/MultiSelect';
import { FormTextInput, type FormTextInputProps } from '@/containers/TextInput';
import { useLeaveGuard } from '@/containers/useLeaveGuard';
import { loadedRow } from '@/database/lookups/loadedRow';
import { SUBSCRIPTIONS_TABLE } from '@/database/tables';
import { tellFailure } from '@/helpers/alerts';
import i18n from '@/i18n';
import { useAppNavigation, useAppRoute } from '@/lib/navigation/navigationService';
import { useOneAtATime } from '@/lib/react/useOneAtATime';
import { showToast } from '@/lib/signals/toast';
import { editLivechat } from '@/server/calls/livechat';
import { carriedOut } from '@/server/calls/reply';
import { Sdk } from '@/server/service';
import { useWorkspace } from '@/server/useWorkspace';
import { usePermissions } from '@/services/workspace/usePermissions';
import sharedStyles from '@/theme/sharedStyles';
import { useTheme } from '@/theme/ThemeContext';
import { FormFrame } from '@/views/create/FormFrame';
import { useChatForm, type Visitor } from './useChatForm';
import { useCustomFields, useTags } from './useOffers';

/**
 * The order counts: the answers are taken apart by position, the contact first and the chat
 * second.
 */
const PERMISSIONS = ['edit-omnichannel-contact', 'edit-livechat-room-customfields'] as const;

/** What is known of a customer and of what they ask. */
export function LivechatEditView() {
	const { room, roomUser } = useAppRoute<'LivechatEditView'>().params;
	// The cast checks nothing at run time; whoever navigates here must pass a visitor.
	const visitor = roomUser as Visitor;
	const navigation = useAppNavigation();
	const { database } = useWorkspace();
	const [mayEditContact, mayEditChat] = usePermissions(PERMISSIONS, room.rid);
	const form = useChatForm(room, visitor);
	const letGo = useLeaveGuard(form.isChanged);
	// Holds the edits of the latest render, while a running save still sees the form of the render
	// it began in. Comparing the two after the wait shows whether something was changed.
	const edits = useRef(form.edits);
	edits.current = form.edits;
	const offeredTags = useTags(room.tags ?? []);
	const customFields = useCustomFields();
	const { isBusy, run } = useOneAtATime();
	useTitle(i18n.t('Edit'));

	const save = () =>
		void run(async () => {
			try {
				// Read at the moment of saving, since the room in the route parameters is as old
				// as the navigation. Without a stored row, that room's tags serve instead.
				const stored = loadedRow(database.get(SUBSCRIPTIONS_TABLE), room.rid);
				const roomData = form.roomDataWith(stored?.tags ?? room.tags ?? []);
				// If the edit wasn't carried out, the form stays open with its values and no toast
				// is shown.
				if (!(await carriedOut(editLivechat(form.guestData, roomData, Sdk)))) return;
				showToast(i18n.t('Saved'));
				// Who has gone on typing meanwhile isn't done yet.
				if (edits.current !== form.edits) return;
				// The guard has to be released before going back, or it could hold the user over
				// changes that are already saved.
				letGo();
				if (navigation.isFocused()) navigation.goBack();
			} catch (error) {
				tellFailure(error);
			}
		});

	// The inputs by place, kept in a ref because filling it needs no redraw. React passes null
	// when an input goes.
	const inputs = useRef(new Map<string, TextInput | null>());
	// Must follow the order in which the fields are drawn below. With one visitor field 'age' and
	// no room fields, the return key leads from 'contact-phone' to 'visitorFields-age', then to
	// 'chat-topic', and saves there.
	const order = [
		...['name', 'email', 'phone'].map(name => `contact-${name}`),
		...customFields.visitor.map(id => `visitorFields-${id}`),
		'chat-topic',
		...customFields.room.map(id => `roomFields-${id}`)
	];
	/** The return key leads to the next field, and saves from the last one. */
	function field(part: Parameters<typeof form.field>[0], name: string, label = name): FormTextInputProps {
		const place = `${part}-${name}`;
		// Undefined for the last place. A place missing from the order would have the index -1 and
		// so lead to the first field, which is why a new field must be added there too.
		const next = order[order.indexOf(place) + 1];
		return {
			...form.field(part, name),
			label,
			editable: part === 'contact' || part === 'visitorFields' ? mayEditContact : mayEditChat,
			inputRef: input => void inputs.current.set(place, input),
			returnKeyType: next ? 'next' : 'send',
			submitBehavior: next ? 'submit' : 'blurAndSubmit',
			// The next input is looked up when the key is pressed, as it may not be mounted yet
			// when these props are made.
			onSubmitEditing: () => (next ? inputs.current.get(next)?.focus() : save()),
			testID: `livechat-edit-view-${place}`
		};
	}

	// The tag picker has no place in the order, so the return key passes over it from the topic to
	// the first room field.
	return (
		<FormFrame testID='livechat-edit-view'>
			{!!visitor.username && <Title text={visitor.username} />}
			<FormTextInput {...field('contact', 'name', i18n.t('Name'))} />
			<FormTextInput
				{...field('contact', 'email', i18n.t('Email'))}
				keyboardType='email-address'
				autoCapitalize='none'
			/>
			<FormTextInput {...field('contact', 'phone', i18n.t('Phone'))} keyboardType='phone-pad' />
			{customFields.visitor.map(id => (
				<FormTextInput key={id} {...field('visitorFields', id)} />
			))}
			<Title text={i18n.t('Conversation')} />
			<FormTextInput {...field('chat', 'topic', i18n.t('Topic'))} />
			<Label text={i18n.t('Tags')} />
			<MultiSelect
				multiselect
				options={offeredTags.map(toOption)}
				value={form.tags.map(toOption)}
				onChange={form.setTags}
				placeholder={i18n.t('Tags')}
				accessibilityLabel={i18n.t('Tags')}
				disabled={!mayEditChat}
				style={styles.tags}
				testID='livechat-edit-view-tags'
			/>
			{customFields.room.map(id => (
				<FormTextInput key={id} {...field('roomFields', id)} />
			))}
			<Button
				title={i18n.t('Save')}
				loading={isBusy}
				onPress={save}
				style={styles.save}
				testID='livechat-edit-view-submit'
			/>
		</FormFrame>
	);
}

/**
 * A tag has no id here: its name is both what is shown and what is chosen.
 */
const toOption = (name: string) => ({ text: name, value: name });

function Title({ text }: { text: string }) {
	const { colors } = useTheme();
	return (
		<Text role='heading' style={[styles.title, { color: colors.fontTitlesLabels }]}>
			{text}
		</Text>
	);
}

function Label({ text }: { text: string }) {
	const { colors } = useTheme();
	return <Text style={[styles.label, { color: colors.fontTitlesLabels }]}>{text}</Text>;
}

const styles = StyleSheet.create({
	title: { ...sharedStyles.textBold, fontSize: 18, marginVertical: 12 },
	label: { ...sharedStyles.textSemibold, fontSize: 14, marginBottom: 8 },
	tags: { marginBottom: 12 },
	save: { marginTop: 16 }
});
