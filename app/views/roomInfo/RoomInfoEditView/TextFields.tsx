import { ControlledFormTextInput, type ControlledFormTextInputProps, focusField } from '@/containers/TextInput';
import i18n from '@/i18n';
import { type RoomValues, typedOver } from './roomValues';
import type { RoomForm } from './useRoomForm';

const PLAIN_FIELDS = [
	{ name: 'topic', label: 'Topic', next: 'announcement' },
	{ name: 'announcement', label: 'Announcement', next: 'description' },
	{ name: 'description', label: 'Description', next: 'joinCode' }
] as const;

/** What the room is called and says about itself, and the code that it asks for. Enter leads from one to the next. */
export function TextFields({ control, nameError, filled, values, set }: RoomForm) {
	const hasStandIn = values.joinCode === filled.joinCode;
	const goTo = (name: keyof RoomValues) => ({
		returnKeyType: 'next' as const,
		submitBehavior: 'submit' as const,
		onSubmitEditing: () => focusField(control, name)
	});
	return (
		<>
			<Field
				control={control}
				name='name'
				rules={{ validate: name => !!String(name).trim() || i18n.t('Name_required') }}
				label={i18n.t('Name')}
				required
				error={nameError}
				testID='room-info-edit-view-name'
				{...goTo('topic')}
			/>
			{PLAIN_FIELDS.map(({ name, label, next }) => (
				<Field
					key={name}
					control={control}
					name={name}
					label={i18n.t(label)}
					testID={`room-info-edit-view-${name}`}
					// A field of one line would join those that the text has. A page moves on only where the field may lose the focus.
					multiline
					blurOnSubmit
					{...goTo(next)}
				/>
			))}
			<Field
				control={control}
				name='joinCode'
				label={i18n.t('Room_Password')}
				secureTextEntry
				onChangeText={text => set('joinCode', hasStandIn ? typedOver(filled.joinCode, text) : text)}
				autoComplete='new-password'
				testID='room-info-edit-view-password'
			/>
		</>
	);
}

const Field = (props: ControlledFormTextInputProps<RoomValues>) => (
	<ControlledFormTextInput autoComplete='off' {...props} />
);
