import * as List from '@/containers/List';
import { NewWindowIcon } from '@/containers/NewWindowIcon';
import type { MessageKey } from '@/i18n';

interface LinkRowProps {
	title: MessageKey;
	icon?: List.IconProps['name'];
	onPress: () => void;
	testID?: string;
}

/** A row that leads out of the app, with the line below it. */
export const LinkRow = ({ title, icon, onPress, testID }: LinkRowProps) => (
	<>
		<List.Item
			title={title}
			left={icon && (() => <List.Icon name={icon} />)}
			right={() => <NewWindowIcon />}
			accessibilityRole='link'
			onPress={onPress}
			testID={testID}
		/>
		<List.Separator />
	</>
);
