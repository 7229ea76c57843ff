/*
 * Shows the form field in its main looks: short and long texts, icons, several lines, a password
 * and loading. Every story hands a list of props to one helper, which draws a field for each. The
 * values are fixed, so typing or clearing has no handler here that would store a new text.
 */
import { View } from 'react-native';
import type { StoryGroup } from '@/stories/storyFile';
import { FormTextInput, type FormTextInputProps } from './FormTextInput';

export default { title: 'TextInput' } satisfies StoryGroup;

const SHORT = 'Sorvel.Chat';
/**
 * Long and without spaces, to show how a text meets the space kept for the icons.
 */
const LONG = 'https://our.team.example/images/logo/android-chrome-512x512.png';

/**
 * The label is also the key, so labels must differ within a story.
 */
const Fields = ({ of }: { of: FormTextInputProps[] }) => (
	<View style={{ padding: 16 }}>
		{of.map(field => (
			<FormTextInput key={field.label} placeholder='placeholder' {...field} />
		))}
	</View>
);

export const ShortAndLong = () => (
	<Fields
		of={[
			{ label: 'Short Text', value: SHORT },
			{ label: 'Long Text', value: LONG }
		]}
	/>
);

export const Icons = () => (
	<Fields
		of={[
			{ label: 'Right icon', value: SHORT, iconRight: 'close' },
			{ label: 'Left icon', value: LONG, iconLeft: 'mail' },
			{ label: 'Both icons', value: LONG, iconLeft: 'mail', iconRight: 'add' },
			{ label: 'Icon and touchable clear input', value: LONG, onClearInput() {} }
		]}
	/>
);

export const Multiline = () => (
	<Fields of={[{ label: 'Multiline text', value: `${SHORT}\n\n${LONG}\n`, multiline: true }]} />
);

/**
 * Both fields hold the same text; the second starts hidden and has the button that reveals it.
 */
export const SecureTextEntry = () => (
	<Fields
		of={[
			{ label: 'Secure text disabled', value: SHORT },
			{ label: 'Secure text enabled', value: SHORT, secureTextEntry: true }
		]}
	/>
);

export const Loading = () => (
	<Fields
		of={[
			{ label: 'Loading false', value: SHORT, loading: false },
			{ label: 'Loading true', value: SHORT, loading: true }
		]}
	/>
);
