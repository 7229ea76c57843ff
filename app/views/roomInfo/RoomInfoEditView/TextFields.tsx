import { ControlledFormTextInput, type ControlledFormTextInputProps } from '@/containers/TextInput';
import i18n from '@/i18n';
import { type RoomValues, typedOver } from './roomValues';
import type { RoomForm } from './useRoomForm';

/** What the room is called and says about itself, and the code that it asks for. Enter leads from one to the next. */
export function TextFields({ control, nameError, filled, values, set, setFocus }: RoomForm) {
	const hasStandIn = values.joinCode === filled.joinCode;
	const goTo = (name: keyof RoomValues) => ({
		returnKeyType: 'next' as const,
		submitBehavior: 'submit' as const,
		onSubmitEditing: () => setFocus(name)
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
			<Field
				control={control}
				name='topic'
				label={i18n.t('Topic')}
				testID='room-info-edit-view-topic'
				{...goTo('announcement')}
			/>
			<Field
				control={control}
				name='announcement'
				label={i18n.t('Announcement')}
				testID='room-info-edit-view-announcement'
				{...goTo('description')}
			/>
			<Field
				control={control}
				name='description'
				label={i18n.t('Description')}
				testID='room-info-edit-view-description'
				{...goTo('joinCode')}
			/>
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
